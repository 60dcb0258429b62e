#include "ui/screens/armor/ArmorLevelupActor.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/NetworkEvent.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "ui/screens/armor/UIArmorLevelupView.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/upgrade/DlgArmorTuningConfirm.h"

using namespace engine;

namespace {

void Request(NetworkEventType kind, int64_t armorId) {
  NetworkEvent request(kind);
  request.longParam1 = armorId;
  EventManager::QueueEvent(std::move(request));
}

}  // namespace

void ArmorLevelupActor::OnStart() {
  using T = ArmorLevelupActor;
  view->ArmorItemClickHandler = {this, [this](Ref<UIArmorLevelupView>, int64_t id) { ShowArmor(id, false); }};
  wired_.OnClick(view->btnShiftLeft, On<&T::OnArmorLevelupShiftLeftClicked>(this));
  wired_.OnClick(view->btnShiftRight, On<&T::OnArmorLevelupShiftRightClicked>(this));
  wired_.OnClick(view->btnLevelUp, On<&T::OnArmorLevelupLevelUpClicked>(this));
  wired_.OnClick(view->btnReform, On<&T::OnArmorLevelupReformClicked>(this));
  wired_.OnClick(view->btnTuning, On<&T::OnArmorLevelupTuningClicked>(this));
  wired_.OnClick(view->dlgTuningConfirm->btnContinue, On<&T::OnArmorLevelupTuningClicked>(this));
  wired_.OnClick(view->dlgTuningConfirm->btnConfirm, On<&T::OnArmorLevelupTuningConfirmClicked>(this));
}

void ArmorLevelupActor::Enable(bool isEnable) {
  if (!isEnable && _armorObj) _armorObj->Destroy();
  Widgets::SetActive(booth, !isEnable);
}

void ArmorLevelupActor::ShowArmor(int64_t armorId, bool bAutoSwitchTab) {
  view->Owner().SetActive(true);
  view->ShowArmorPicture(armorId);
  view->RefreshArmorItems();
  view->SelectArmorItemAndRefreshUI(armorId);
  if (bAutoSwitchTab) view->AutoSwitchTab();
  view->ShowUnseenTuning();
}

void ArmorLevelupActor::BuildArmor(int64_t armorId) {
  const auto armor = RecordView::Current().Armors().ValueOr(armorId);
  if (!armor) return;
  if (_armorObj) _armorObj->Destroy();
  _armorObj = Instantiate(ItemLooks::Model(*armor->Name), armorTransform);
  if (armorTransform) _armorObj->GetTransform().SetLocalPosition({});
}

void ArmorLevelupActor::OnArmorLevelupShiftLeftClicked() { view->ShiftLeft(); }

void ArmorLevelupActor::OnArmorLevelupShiftRightClicked() { view->ShiftRight(); }

void ArmorLevelupActor::OnArmorLevelupLevelUpClicked() {
  view->RequestLevelUp(static_cast<Internet::Data::EQUIP_TYPE>(view->GetCurrentArmorType()));
}

void ArmorLevelupActor::OnArmorLevelupReformClicked() {
  if (view->CheckDoReform()) Request(NetworkEventType::ArmorReform, view->GetCurrentArmorId());
}

void ArmorLevelupActor::OnArmorLevelupTuningClicked() {
  if (!view->CheckDoTuning()) return;
  view->dlgTuningConfirm->BeginRolling();
  Request(NetworkEventType::ArmorTuning, view->GetCurrentArmorId());
}

void ArmorLevelupActor::OnArmorLevelupTuningConfirmClicked() {
  Request(NetworkEventType::ArmorTuningConfirm, view->GetCurrentArmorId());
}

DESCRIBE(ArmorLevelupActor) {
  using T = ArmorLevelupActor;
  type.Inherits<Component>().Fields<&T::view, &T::armorTransform, &T::booth>();
  type.Methods<&T::Enable, &T::ShowArmor, &T::BuildArmor>();
}
