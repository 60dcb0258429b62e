#include "ui/screens/hub/ways/Ways.h"

using namespace engine;
using Widgets::SetActive;

namespace {

void OpenMap(UIMainCtrl& hub) {
  hub.UpdateView(hub.view->chapterView);
  hub.view->ResetMainButtonIcon(MainUIPage::Chapter);
  hub.ShowBottomBar(false);
  hub.BlackFade([&hub] {
    SetActive(hub.mainViewObjs, false);
    SetActive(hub.chapterViewObjsNew, true);
    hub.TurnPage(MainUIPage::Chapter);
    hub.CameraToChapterView();
    hub.view->ShowUpView(false);
  });
}

void LeaveMap(UIMainCtrl& hub) {
  hub.BlackFade([&hub] {
    hub.view->Refresh({});
    hub.RefreshChapterDotnode();
    hub.ShowBottomBar(true);
    SetActive(hub.chapterViewObjsNew, false);
    hub.ShowAvatar();
    hub.view->ShowUpView(true);
    hub.TurnPage(MainUIPage::Main);
    hub.CameraToMainView();
  });
}

void OpenChallenges(UIMainCtrl& hub) {
  if (hub.currentPage() == MainUIPage::Challenge) return;
  SetActive(hub.UpBoxObj, false);
  hub.UpdateView(hub.view->chalengeView);
  hub.view->ResetMainButtonIcon(MainUIPage::Challenge);
  hub.TurnPage(MainUIPage::Challenge);
}

}  // namespace

void ChapterWays::Init(UIMainCtrl& hub) {
  if (hub.view->chapterView) hub.view->chapterView->Init();
}

void ChapterWays::Wire(UIMainCtrl& hub, Wiring& wired) {
  const UIMainView& view = *hub.view;
  wired.OnClick(view.chapterShift, [&hub] { OpenMap(hub); });
  wired.OnClick(view.challenge, [&hub] { OpenChallenges(hub); });
  wired.OnClick(view.Btn_ChapterReward, [&hub] { hub.UpdateView(hub.view->uIChapterRewardPage); });
  Ways::WireButtonOf(hub.chapterPage, "back", wired, [&hub] { LeaveMap(hub); });
}
