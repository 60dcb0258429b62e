#include "battle/actors/avatar/MainMenuActor.h"
#include "framework/game/account/PlayerModel.h"
#include "ui/framework/controls/ToggleSelectBt.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/armor/ArmorLevelupActor.h"
#include "ui/screens/armor/UIArmorLevelupView.h"
#include "ui/screens/armor/UIItemWindow.h"
#include "ui/screens/equipment/UIEquipView.h"
#include "ui/screens/equipment/UIWeaponLevelupView.h"
#include "ui/screens/equipment/WeaponLevelupActor.h"
#include "ui/screens/hub/UIMainGuide.h"
#include "ui/screens/hub/ways/Ways.h"
#include "ui/widgets/armor/ArmorDetailsInfo.h"

using namespace engine;
using Widgets::SetActive;

namespace {

// The guide leads here by its first step, and on to other pages after the last of these.
constexpr int FirstGuideStepHere = 2, LastGuideStepHere = 8;

void OpenEquipment(UIMainCtrl& hub) {
  if (hub.currentPage() == MainUIPage::Equip) return;
  hub.UpdateView(hub.view->equipView);
  hub.view->ResetMainButtonIcon(MainUIPage::Equip);
  hub.TurnPage(MainUIPage::Equip);
  hub.BlackFade([&hub] {
    SetActive(hub.mainSceneObj, false);
    hub.CameraToEquipView();
    if (const int step = hub._guideCtrl->CurrentIdx(); step >= FirstGuideStepHere && step <= LastGuideStepHere)
      hub._guideCtrl->ShowGuideByIdx(step, false);
    if (const Ref<MainMenuActor> avatar = hub.Avatar()) avatar->EnableDragRotate(true);
    SetActive(hub.gachaViewObjs, false);
    hub.ShowAvatar();
    SetActive(hub.UpBoxObj, true);  // which the trials hide
    hub.view->ShowUpView(false);
  });
}

template <class Actor>
Actor& InShowcase(const UIMainCtrl& hub) {
  return *hub.weaponLevelupViewObjs->GetComponentInChildren<Actor>(Inactive::Include);
}

void OpenUpgrade(UIMainCtrl& hub, MainUIPage page, const UIMainCtrl::Object& details, Callback<> showPiece) {
  hub.BlackFade([&hub, page, details, showPiece] {
    SetActive(hub.mainViewObjs, false);
    hub.ShowBottomBar(false);
    SetActive(hub.UpBoxObj, false);
    SetActive(hub.weaponLevelupViewObjs, true);
    Guard(showPiece);  // what cannot be shown can still be left
    hub.TurnPageNoFadeOut(page);
    hub.CameraToWeaponLevelupView();
    details->SetActive(false);
  });
}

void OpenWeaponUpgrade(UIMainCtrl& hub) {
  OpenUpgrade(hub, MainUIPage::WeaponLevelup, hub.weaponDetailInfoWindow, [&hub] {
    InShowcase<WeaponLevelupActor>(hub).Enable(true);
    InShowcase<WeaponLevelupActor>(hub).BuildWeapons();
    // The text that the guide shows there is about the levels.
    if (hub._guideCtrl->CurrentIdx() == LastGuideStepHere) hub.view->weaponLevelupView->SwitchToLevelUp();
  });
}

void OpenArmorUpgrade(UIMainCtrl& hub) {
  OpenUpgrade(hub, MainUIPage::ArmorLevelup, hub.armorDetailInfoWindow, [&hub] {
    const int64_t id = hub.armorDetailInfoWindow->GetComponent<ArmorDetailsInfo>()->currentArmorId;
    InShowcase<ArmorLevelupActor>(hub).Enable(true);
    InShowcase<ArmorLevelupActor>(hub).ShowArmor(id, true);
  });
}

template <class Actor>
void LeaveUpgrade(UIMainCtrl& hub) {
  hub.TurnPage(MainUIPage::Equip);
  hub.BlackFade([&hub] {
    hub.ShowBottomBar(true);
    SetActive(hub.UpBoxObj, true);
    hub.UpdateView(hub.view->equipView);
    hub.view->ResetMainButtonIcon(MainUIPage::Equip);
    hub.ShowAvatar();
    SetActive(hub.weaponLevelupViewObjs, false);
    InShowcase<Actor>(hub).Enable(false);
    hub.CameraToEquipView();
  });
}

void OpenBag(UIMainCtrl& hub) {
  if (!PlayerModel::IsNet()) return;
  const Ref<UIItemWindow> bag = hub.view->itemView;
  ExtensionMethods::OpenObjClickedClose(bag->Owner());
  bag->Refresh({});
  bag->GetComponent<ToggleSelectBt>()->Select(0, true);
}

}  // namespace

void GearWays::Init(UIMainCtrl& hub) {
  hub.view->equipView->Init();
  hub.view->armorLevelupView->Init();
}

void GearWays::Wire(UIMainCtrl& hub, Wiring& wired) {
  const UIMainView& view = *hub.view;
  wired.OnClick(view.character, [&hub] { OpenEquipment(hub); });
  wired.OnClick(view.playerBag, [&hub] { OpenBag(hub); });
  wired.OnClick(view.btnOpenWeaponLevelUp, [&hub] { OpenWeaponUpgrade(hub); });
  wired.OnClick(view.btnOpenArmorLevelUp, [&hub] { OpenArmorUpgrade(hub); });
  wired.OnClick(view.weaponLevelupView->btnBack, [&hub] { LeaveUpgrade<WeaponLevelupActor>(hub); });
  wired.OnClick(view.armorLevelupView->btnBack, [&hub] { LeaveUpgrade<ArmorLevelupActor>(hub); });
}
