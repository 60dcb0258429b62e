#include "ui/screens/equipment/WeaponLevelupActor.h"

#include "battle/weapons/WeaponParts.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "framework/core/events/NetworkEvent.h"
#include "game/progress/equipment/EquippedQueries.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "ui/screens/equipment/UIWeaponLevelupView.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;

void WeaponLevelupActor::OnStart() {
  using T = WeaponLevelupActor;
  wired_.OnClick(view->btnShiftLeft, On<&T::ShiftLeft>(this));
  wired_.OnClick(view->btnShiftRight, On<&T::ShiftRight>(this));
  wired_.OnClick(view->btnLevelUp, On<&T::OnWeaponLevelupLevelUpClicked>(this));
  wired_.OnClick(view->btnStarUp, On<&T::OnWeaponLevelupStarUpClicked>(this));
}

void WeaponLevelupActor::OnFrame() {
  if (!_isEnable || !_weaponObj || !weaponTransform || !PointerDispatcher::Current()) return;
  if (!Input::ButtonHeld() || Input::ButtonWentDown() || Input::IsPointerOverUi()) return;
  _weaponObj->GetTransform().RotateAround(weaponTransform->Position(), Vector3::Up,
                                          -Input::Axis("Mouse X") * rotateSpeed);
}

void WeaponLevelupActor::Enable(bool isEnable) {
  _isEnable = isEnable;
  if (!isEnable && _weaponObj) _weaponObj->Destroy();
}

void WeaponLevelupActor::BuildWeapons() {
  _listWeaponId.clear();
  _currentWeaponIndex = 0;
  for (const auto& [id, weapon] : RecordView::Current().Weapons()) _listWeaponId.push_back(id);
  const auto worn = std::ranges::find(_listWeaponId, GameDataHelper::GetEquippedEquipIdByType(PartType::Weapon));
  if (worn == _listWeaponId.end()) return;
  view->Owner().SetActive(true);
  ShowWeapon(worn - _listWeaponId.begin());
  view->AutoSwitchTab();
}

void WeaponLevelupActor::BuildWeapon(int64_t weaponId) {
  constexpr float ShownScale = 0.8f;
  if (_weaponObj) _weaponObj->Destroy();
  const Ref<SceneObject> model = ItemLooks::Model(*RecordView::Current().Weapons().At(weaponId)->Name, "_Show");
  if (!model) return;
  _weaponObj = Instantiate(model, weaponTransform);
  if (!weaponTransform) return;
  Transform& shown = _weaponObj->GetTransform();
  shown.SetLocalPosition(_weaponObj->GetOrAddComponent<WeaponShow>()->ShowPositionOffset);
  shown.SetLocalEulerAngles({});
  shown.SetLocalScale(Vector3::One * ShownScale);
}

void WeaponLevelupActor::Shift(int step) {
  const size_t count = _listWeaponId.size();
  if (count > 0) ShowWeapon((_currentWeaponIndex + count + step) % count);
}

void WeaponLevelupActor::ShowWeapon(size_t index) {
  _currentWeaponIndex = index;
  BuildWeapon(_listWeaponId[index]);
  view->SetCurrentWeaponDataAndRefreshUI(_listWeaponId[index]);
}

void WeaponLevelupActor::OnWeaponLevelupLevelUpClicked() { view->RequestLevelUp(Internet::Data::EQUIP_TYPE::WEAPON); }

void WeaponLevelupActor::OnWeaponLevelupStarUpClicked() {
  if (!view->CheckDoStarUp()) return;
  NetworkEvent request(NetworkEventType::UpgradeWeaponStar);
  request.longParam1 = _listWeaponId.at(_currentWeaponIndex);
  EventManager::QueueEvent(std::move(request));
}

DESCRIBE(WeaponLevelupActor) {
  using T = WeaponLevelupActor;
  type.Inherits<Component>().Fields<&T::weaponTransform, &T::view, &T::rotateSpeed>();
  type.Methods<&T::Enable, &T::BuildWeapons, &T::BuildWeapon, &T::ShiftLeft, &T::ShiftRight>();
}
