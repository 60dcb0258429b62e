#include "ui/widgets/weapons/WeaponListInfo.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/ContentFitter.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/SlotMessages.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/weapons/WeaponDetailsInfo.h"

using namespace engine;
using namespace Internet::Data;

namespace {

int64_t WornWeapon() { return OrEmpty(RecordView::Current().Slots().EquipSlots).At(EQUIP_TYPE::WEAPON); }

void TakeUp(int64_t id) { EquipSystem::Instance().ResetEquip(PartType::Weapon, id, PlayerModel::IsNet()); }

}  // namespace

void WeaponListInfo::OnStart() {
  wired_.OnClick(btnHelp, [this] { ExtensionMethods::OpenObjClickedClose(helpDlg); });
}

void WeaponListInfo::Open() {
  SetEquipped();
  filter_.empty() ? SetSameType() : SetWeaponType(filter_);
}

void WeaponListInfo::SetEquipped() {
  idOfWeaponNow = WornWeapon();
  equippedOne->Set(idOfWeaponNow);
  ExtensionMethods::OpenObjClickedClose(Owner());
}

void WeaponListInfo::SetWeaponType(const std::vector<Type>& types) {
  filter_ = types;
  const std::vector<int64_t> others = PieceHeader::Ranked(
      RecordView::Current().Weapons(), [&, worn = WornWeapon()](const Internet::Data::Weapon& weapon) {
        const bool listed = weapon.Id != worn && std::ranges::count(types, weapon.WeaponType) > 0;
        return listed ? std::optional(GameDataHelper::CalcWeaponCE(weapon)) : std::nullopt;
      });
  Widgets::FillRows<WeaponBaseInfo>(list, others, [this](WeaponBaseInfo& row, int64_t id) {
    row.Set(id);
    row.equip->OnClick.Add({this, [this, id] { OnClickedWeaponItem(id); }});
  });
  Widgets::SetActive(objNull, others.empty());
  if (IsActiveAndEnabled()) StartRoutine(UpdateLayout());
}

void WeaponListInfo::OnClickedWeaponItem(int64_t id) {
  TakeUp(id);
  Owner().SetActive(false);
}

Routine WeaponListInfo::UpdateLayout() {
  co_await Seconds(1);
  if (const Ref<ContentFitter> fitter = list->GetComponent<ContentFitter>()) fitter->SetEnabled(true);
}

void WeaponSelectBt::OnWake() {
  Connect(all, onAllSelect);
  Connect(rifle, onRifleSelect);
  Connect(laser, onLaserSelect);
  Connect(scatter, onScatterSelect);
  Connect(ejector, onEjectorSelect);
  Connect(cannon, onCannonSelect);
}

void WeaponSelectBt::Connect(const Ref<Toggle>& toggle, BindableEvent<>& selected) {
  wired_.OnToggle(toggle, [this, toggle, &selected](bool isOn) {
    if (!isOn || current == toggle) return;
    current = toggle;
    selected();
  });
}

void WeaponCompare::Init(int64_t idOfWeaponNow, int64_t idOfWeaponToCompare) {
  weaponInfoNow->Set(idOfWeaponNow);
  weaponInfoToCompare->Set(idOfWeaponToCompare, idOfWeaponNow);
  wired_.Release();
  wired_.OnClick(btnPuton, [this, idOfWeaponToCompare] {
    TakeUp(idOfWeaponToCompare);
    Owner().SetActive(false);
    Widgets::SetActive(weaponList, false);
  });
}

DESCRIBE(WeaponListInfo) {
  using V = WeaponListInfo;
  type.Inherits<Component>()
      .Fields<&V::equippedOne, &V::list, &V::objNull, &V::weaponCompare, &V::btnHelp, &V::helpDlg>()
      .State<&V::idOfWeaponNow>()
      .Methods<&V::Open, &V::SetEquipped, &V::SetWeaponType, &V::SetSameType, &V::OnClickedWeaponItem,
               &V::OnAllSelected, &V::OnRifleSelected, &V::OnLaserSelected, &V::OnScatterSelected,
               &V::OnEjectorSelected, &V::OnCannonSelected>();
}

DESCRIBE(WeaponSelectBt) {
  using V = WeaponSelectBt;
  type.Inherits<Component>()
      .Fields<&V::all, &V::rifle, &V::laser, &V::scatter, &V::ejector, &V::cannon, &V::onAllSelect, &V::onRifleSelect,
              &V::onLaserSelect, &V::onScatterSelect, &V::onEjectorSelect, &V::onCannonSelect>()
      .State<&V::current>();
}

DESCRIBE(WeaponCompare) {
  using V = WeaponCompare;
  type.Inherits<Component>().Fields<&V::weaponInfoNow, &V::weaponInfoToCompare, &V::btnPuton, &V::weaponList>();
  type.Methods<&V::Init>();
}
