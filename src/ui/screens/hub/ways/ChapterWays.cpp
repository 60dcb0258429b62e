#include "engine/ui/controls/ScrollView.h"
#include "framework/core/events/ScreenEvents.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chapters/UIChallengeView.h"
#include "ui/screens/chapters/UIChapterRewardPageView.h"
#include "ui/screens/chapters/UIChapterView.h"
#include "ui/screens/endless/EndlessMainPage.h"
#include "ui/screens/endless/EndlessView.h"
#include "ui/screens/hub/ways/Ways.h"

using namespace engine;
using ExtensionMethods::ExitObj;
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
    hub.view->chapterView->EnterMap();
  });
}

void LeaveMap(UIMainCtrl& hub) {
  hub.BlackFade([&hub] {
    hub.TurnPage(MainUIPage::Main);
    hub.ShowBottomBar(true);
    hub.view->ShowUpView(true);
    hub.view->Refresh({});
    hub.RefreshChapterDotnode();
    SetActive(hub.chapterViewObjsNew, false);
    hub.ShowAvatar();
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

void LeaveCards(UIMainCtrl& hub) {
  ExitObj(hub.view->chalengeView->Scroll_ChallengeView->Owner());
  SetActive(hub.DownBoxObj, false);
}

void EnterGroup(UIMainCtrl& hub, int groupId) {
  LeaveCards(hub);
  hub.view->chalengeView->RefreshChallengeSecond(groupId);
  SetActive(hub.UpBoxObj, false);
}

void EnterEndless(UIMainCtrl& hub) {
  LeaveCards(hub);
  SetActive(hub.endlessPage, true);
}

void ReturnToCards(UIMainCtrl& hub, SceneObject& from) {
  ExitObj(from);
  SetActive(hub.view->chalengeView->Scroll_ChallengeView, true);
  hub.UpdateView(hub.view->chalengeView);
  hub.view->ResetMainButtonIcon(MainUIPage::Challenge);
  SetActive(hub.UpBoxObj, false);
  SetActive(hub.DownBoxObj, true);
}

void WireChallenges(UIMainCtrl& hub, Wiring& wired) {
  const Ref<UIChallengeView> cards = hub.view->chalengeView;
  cards->Action_EnterChallengeGroup = {&hub, [&hub](int groupId) { EnterGroup(hub, groupId); }};
  cards->Action_EnterEndless = {&hub, [&hub] { EnterEndless(hub); }};
  wired.OnRelease([cards] {
    if (!cards) return;
    cards->Action_EnterChallengeGroup = nullptr;
    cards->Action_EnterEndless = nullptr;
  });

  const Ref<UIChallengeSecondView> group = cards->UIChallengeSecondView;
  const Ref<EndlessView> endless = hub.endlessPage->GetComponent<EndlessView>();
  wired.OnClick(hub.view->challenge, [&hub] { OpenChallenges(hub); });
  wired.OnClick(group->Btn_Help, [group] { group->OnClickShowHelp(); });
  wired.OnClick(group->Btn_CloseTab, [&hub, group] { ReturnToCards(hub, group->Owner()); });
  wired.OnClick(endless->mainPage->back, [&hub] { ReturnToCards(hub, *hub.endlessPage); });
}

}  // namespace

void ChapterWays::Init(UIMainCtrl& hub) { hub.view->chapterView->Init(); }

void ChapterWays::Wire(UIMainCtrl& hub, Wiring& wired) {
  wired.OnClick(hub.view->chapterShift, [&hub] { OpenMap(hub); });
  wired.OnClick(hub.view->chapterView->back, [&hub] { LeaveMap(hub); });
  wired.OnClick(hub.view->Btn_ChapterReward, [&hub] { hub.UpdateView(hub.view->uIChapterRewardPage); });
  wired.Listen<ChapterNodeClickedEvent>(
      [&hub](const ChapterNodeClickedEvent& event) { hub.view->chapterView->OnChapterItemClicked(event.chapterID); });
  WireChallenges(hub, wired);
}

void UIMainCtrl::OnGoStraightEndless() {
  if (currentPage() == MainUIPage::Challenge) return;
  EnterEndless(*this);
  OpenChallenges(*this);
}

void UIMainCtrl::CheckEndlessQuitToMain() {
  if (ChapterSystem::Instance().CurChapBattleType() == ChapterBattleType::EndlessDungeon) OnGoStraightEndless();
}
