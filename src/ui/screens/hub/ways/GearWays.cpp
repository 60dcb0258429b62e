#include "battle/actors/avatar/MainMenuActor.h"
#include "framework/game/account/PlayerModel.h"
#include "ui/framework/controls/ToggleSelectBt.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/hub/UIMainGuide.h"
#include "ui/screens/hub/ways/Ways.h"

using namespace engine;
using Widgets::SetActive;

namespace {

// The later steps of the guide are on other pages.
constexpr int LastGuideStepHere = 8;

void OpenEquipment(UIMainCtrl& hub) {
  if (hub.currentPage() == MainUIPage::Equip) return;
  hub.UpdateView(hub.view->equipView);
  hub.view->ResetMainButtonIcon(MainUIPage::Equip);
  hub.TurnPage(MainUIPage::Equip);
  hub.BlackFade([&hub] {
    SetActive(hub.mainSceneObj, false);
    hub.CameraToEquipView();
    if (const int step = hub._guideCtrl->CurrentIdx(); step <= LastGuideStepHere)
      hub._guideCtrl->ShowGuideByIdx(step, false);
    if (const Ref<MainMenuActor> avatar = hub.Avatar()) avatar->EnableDragRotate(true);
    SetActive(hub.gachaViewObjs, false);
    hub.ShowAvatar();
    hub.view->ShowUpView(false);
  });
}

void OpenUpgrade(UIMainCtrl& hub, MainUIPage page, const UIMainCtrl::Object& details) {
  hub.BlackFade([&hub, page, details] {
    SetActive(hub.mainViewObjs, false);
    hub.ShowBottomBar(false);
    SetActive(hub.weaponLevelupViewObjs, true);
    hub.TurnPageNoFadeOut(page);
    hub.CameraToWeaponLevelupView();
    if (details) details->SetActive(false);
  });
}

void LeaveUpgrade(UIMainCtrl& hub) {
  hub.TurnPage(MainUIPage::Equip);
  hub.BlackFade([&hub] {
    hub.UpdateView(hub.view->equipView);
    hub.ShowBottomBar(true);
    hub.view->ResetMainButtonIcon(MainUIPage::Equip);
    hub.ShowAvatar();
    SetActive(hub.weaponLevelupViewObjs, false);
    hub.CameraToEquipView();
  });
}

void OpenBag(UIMainCtrl& hub) {
  if (!PlayerModel::IsNet()) return;
  const Ref<HudView> bag = hub.view->itemView;
  ExtensionMethods::OpenObjClickedClose(bag->Owner());
  bag->Refresh({});
  if (const Ref<ToggleSelectBt> tabs = bag->GetComponentInChildren<ToggleSelectBt>()) tabs->Select(0, true);
}

}  // namespace

void GearWays::Init(UIMainCtrl& hub) {
  for (const Ref<HudView>& page : {hub.view->equipView, hub.view->armorLevelupView}) {
    if (page) page->Init();
  }
}

void GearWays::Wire(UIMainCtrl& hub, Wiring& wired) {
  const UIMainView& view = *hub.view;
  wired.OnClick(view.character, [&hub] { OpenEquipment(hub); });
  wired.OnClick(view.playerBag, [&hub] { OpenBag(hub); });
  if (view.weaponLevelupView) {
    wired.OnClick(view.btnOpenWeaponLevelUp,
                  [&hub] { OpenUpgrade(hub, MainUIPage::WeaponLevelup, hub.weaponDetailInfoWindow); });
  }
  if (view.armorLevelupView) {
    wired.OnClick(view.btnOpenArmorLevelUp,
                  [&hub] { OpenUpgrade(hub, MainUIPage::ArmorLevelup, hub.armorDetailInfoWindow); });
  }
  Ways::WireButtonOf(hub.weaponLevelupPage, "btnBack", wired, [&hub] { LeaveUpgrade(hub); });
  Ways::WireButtonOf(hub.armorLevelupPage, "btnBack", wired, [&hub] { LeaveUpgrade(hub); });
}
