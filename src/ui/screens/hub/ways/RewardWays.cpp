#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "ui/framework/screen/Notices.h"
#include "ui/screens/hub/ways/Ways.h"
#include "ui/screens/tasks/UIOverflowView.h"
#include "ui/screens/tasks/UISignView.h"
#include "ui/screens/tasks/UITaskView.h"

using namespace engine;
using Widgets::SetActive;

namespace {

// Tells the player why, when it is not.
bool IsOpenOrWarn(UIMainCtrl& hub, int systemId) {
  if (GameDataHelper::IsSystemOpened(systemId)) return true;
  hub.mWarnView->Show(Vantrel::Data::LocalData().SystemOpenConfig->GetSystemOpenConditionDesc(systemId));
  return false;
}

void OpenSupply(UIMainCtrl& hub) {
  if (!IsOpenOrWarn(hub, HubSystem::Supply) || hub.currentPage() == MainUIPage::Supply) return;
  hub.TurnPage(MainUIPage::Supply);
  hub.view->ResetMainButtonIcon(MainUIPage::Supply);
  hub.BlackFade([&hub] {
    SetActive(hub.mainViewObjs, false);
    SetActive(hub.gachaViewObjs, true);
    SetActive(hub.UpBoxObj, true);  // which the trials hide
    hub.view->ShowUpView(false);
    hub.CameraToGachaView();
  });
}

void OpenTasks(UIMainCtrl& hub) {
  if (!IsOpenOrWarn(hub, HubSystem::Tasks)) return;
  hub.BlackFade([&hub] {
    SetActive(hub.mainPage, false);
    SetActive(hub.mainViewObjs, false);
    hub.ShowBottomBar(false);
    hub.TurnPageNoFadeOut(MainUIPage::Task);
    hub.view->taskView->RefreshUI();
    hub.view->taskView->ResetUI();
  });
}

void OpenSignIn(UIMainCtrl& hub) {
  hub.BlackFade([&hub] {
    SetActive(hub.mainPage, false);
    hub.ShowBottomBar(false);
    SetActive(hub.UpBoxObj, false);
    hub.TurnPageNoFadeOut(MainUIPage::Sign);
    hub.view->signView->RefreshUI(true);
  });
}

void BackToMain(UIMainCtrl& hub) {
  hub.BlackFade([&hub] {
    hub.TurnPageNoFadeOut(MainUIPage::Main);
    SetActive(hub.mainPage, true);
    SetActive(hub.mainViewObjs, true);
    hub.ShowBottomBar(true);
    SetActive(hub.UpBoxObj, true);
  });
}

}  // namespace

void RewardWays::Wire(UIMainCtrl& hub, Wiring& wired) {
  const UIMainView& view = *hub.view;
  wired.OnClick(view.btnDownSupply, [&hub] { OpenSupply(hub); });
  wired.OnClick(view.btnOpenTask, [&hub] { OpenTasks(hub); });
  wired.OnClick(view.btnOpenSign, [&hub] { OpenSignIn(hub); });
  wired.OnClick(view.Btn_Overflow, [&hub] { hub.UpdateView(hub.view->overflowView); });
  wired.OnClick(view.taskView->btnBack, [&hub] { BackToMain(hub); });
  wired.OnClick(view.signView->btnBack, [&hub] { BackToMain(hub); });
}
