#include "ui/screens/hub/ways/Ways.h"
#include "ui/screens/tasks/UISignView.h"
#include "ui/screens/tasks/UITaskView.h"

using namespace engine;
using Widgets::SetActive;

namespace {

void OpenSupply(UIMainCtrl& hub) {
  if (!Ways::IsOpenOrWarn(hub, HubSystem::Supply) || hub.currentPage() == MainUIPage::Supply) return;
  hub.TurnPage(MainUIPage::Supply);
  hub.view->ResetMainButtonIcon(MainUIPage::Supply);
  hub.BlackFade([&hub] {
    SetActive(hub.mainViewObjs, false);
    SetActive(hub.gachaViewObjs, true);
    hub.view->ShowUpView(false);
    hub.CameraToGachaView();
  });
}

void OpenTasks(UIMainCtrl& hub) {
  if (!Ways::IsOpenOrWarn(hub, HubSystem::Tasks)) return;
  hub.BlackFade([&hub] {
    SetActive(hub.mainPage, false);
    SetActive(hub.mainViewObjs, false);
    hub.ShowBottomBar(false);
    hub.TurnPageNoFadeOut(MainUIPage::Task);
    const Ref<UITaskView> page = hub.view->taskView.As<UITaskView>();
    page->RefreshUI();
    page->ResetUI();
  });
}

void OpenSignIn(UIMainCtrl& hub) {
  hub.BlackFade([&hub] {
    SetActive(hub.mainPage, false);
    hub.ShowBottomBar(false);
    SetActive(hub.UpBoxObj, false);
    hub.TurnPageNoFadeOut(MainUIPage::Sign);
    hub.view->signView.As<UISignView>()->RefreshUI(true);
  });
}

void BackToMain(UIMainCtrl& hub) {
  hub.BlackFade([&hub] {
    SetActive(hub.mainPage, true);
    SetActive(hub.mainViewObjs, true);
    hub.ShowBottomBar(true);
    SetActive(hub.UpBoxObj, true);
    hub.TurnPageNoFadeOut(MainUIPage::Main);
  });
}

}  // namespace

void RewardWays::Wire(UIMainCtrl& hub, Wiring& wired) {
  const UIMainView& view = *hub.view;
  wired.OnClick(view.btnDownSupply, [&hub] { OpenSupply(hub); });
  wired.OnClick(view.btnOpenTask, [&hub] { OpenTasks(hub); });
  wired.OnClick(view.btnOpenSign, [&hub] { OpenSignIn(hub); });
  wired.OnClick(view.Btn_Overflow, [&hub] { hub.UpdateView(hub.view->overflowView); });
  Ways::WireButtonOf(hub.taskPage, "btnBack", wired, [&hub] { BackToMain(hub); });
  Ways::WireButtonOf(hub.signPage, "btnBack", wired, [&hub] { BackToMain(hub); });
}
