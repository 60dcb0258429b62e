/*
 * Works out whole-number bonuses from the server's record and the design tables, and keeps them
 * applied to the outsideTempValue of the shared properties. An update builds a fresh map, Swap
 * exchanges it for the applied one, and a queued event tells the screens. The maps are the only
 * memory of what was added, so change them through Swap alone. Call ClearData before the
 * properties are made anew, or the next Swap subtracts bonuses that the new ones never got.
 */
#include "game/progress/properties/RoleAttributes.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/EquipTables.h"
#include "data/design/properties/PropertyTables.h"
#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/values/TypeLookups.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Internet::Data::BUSINESS_MOD;
using Vantrel::Data::LocalData;

namespace {

using Bonuses = RoleAttributes::Bonuses;

// An empty name adds nothing. The fraction is cut off before adding, so two bonuses of 7.9 for one
// property make 14.
void AddNamed(Bonuses& bonuses, const std::string& name, float bonus) {
  if (name.empty()) return;
  bonuses[GameHelper::GetEnumPos<PropNameType>(LocalData().PropTypeConfig->Get(name))] += static_cast<int>(bonus);
}

Bonuses ChargingBonuses(RecordView record) {
  const int level = OrEmpty(record->PlayerRecharge).Level;
  Bonuses bonuses;
  // A level without a row gives an empty map, with which Swap just takes the old bonuses off.
  if (const auto row =
          LocalData().RoleRechargingConfig->FindFirst([&](auto& one) { return one.ChargingLV == level; })) {
    AddNamed(bonuses, row->MainProps1, row->Mainpropslift1);
    AddNamed(bonuses, row->MainProps2, row->Mainpropslift2);
    AddNamed(bonuses, row->MainProps3, row->Mainpropslift3);
  }
  return bonuses;
}

Bonuses TechnologyBonuses(RecordView record) {
  Bonuses bonuses;
  for (const auto& [id, level] : OrEmpty(OrEmpty(record->PlayerGift).Gifts)) {
    if (level < 1) continue;
    if (const auto row = LocalData().RoleTechnologyConfig->GetRoleTechnologyConfig(id)) {
      // Level 1 gives the basics alone. Basics 5 and lift 1.5 at level 4 make 5 + 4.5 = 9.5, which
      // AddNamed counts as 9.
      AddNamed(bonuses, row->MainProps, row->MainpropsBasics + row->Mainpropslift * static_cast<float>(level - 1));
    } else {
      Log::Error("The technology table has no technology {0}", id);
    }
  }
  return bonuses;
}

Bonuses ResonanceBonuses(RecordView record) {
  const auto& slots = OrEmpty(record.Slots().EquipSlotLevelResonance);
  const auto& armor = OrEmpty(record.Slots().ArmorEquipResonance);
  Bonuses bonuses = LocalData().EquipResonanceConfig->GetDataByResonanceLevel(slots.CurResonanceEquipSlotLevel);
  const Bonuses ofArmor = LocalData().ArmorResonanceConfig->GetDataByResonancegRradeAndQuality(
      armor.CurResonanceOnArmorMinGrade, armor.CurResonanceOnArmorMinQuality, armor.CurResonanceOnArmorSlotNum);
  // A property that both resonances raise gets the sum, such as 10 and 5 making 15.
  for (const auto& [type, bonus] : ofArmor) bonuses[type] += bonus;
  return bonuses;
}

// The old amounts must come off before the map is overwritten. With 10 applied and 15 fresh, a
// layer of 30 goes to 20 and then to 35, so the shares of other writers survive.
void Swap(Bonuses& applied, Bonuses fresh) {
  for (const auto& [type, bonus] : applied) GamePropSystem::Prop(type).outsideTempValue -= static_cast<float>(bonus);
  applied = std::move(fresh);
  for (const auto& [type, bonus] : applied) GamePropSystem::Prop(type).outsideTempValue += static_cast<float>(bonus);
}

// The fresh map is complete before Swap begins, so when bonusesOf throws, nothing has been taken
// off and no event is queued.
void Refresh(Bonuses& applied, Bonuses (*bonusesOf)(RecordView)) {
  Swap(applied, bonusesOf(RecordView::Current()));
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::OnOutSideUpdate));
}

}  // namespace

void RoleAttributes::UpdatePlayerAttributes() {
  UpdateRoleChargingAttributes();
  UpdateRoleTechnologyAttributes();
  UpdateResonanceAttributes();
}

void RoleAttributes::UpdateRoleChargingAttributes() {
  if (GameDataHelper::IsSystemOpened(BUSINESS_MOD::RECHARGE)) Refresh(chargingAttributeDic, ChargingBonuses);
}

void RoleAttributes::UpdateRoleTechnologyAttributes() {
  if (GameDataHelper::IsSystemOpened(BUSINESS_MOD::TECH)) Refresh(technologyAttributeDic, TechnologyBonuses);
}

// Unlike the other two, this asks for no opened module.
void RoleAttributes::UpdateResonanceAttributes() { Refresh(resonanceAttributeDic, ResonanceBonuses); }

// Queues no event, so the screens are not told from here.
void RoleAttributes::ClearData() {
  for (Bonuses* applied : {&chargingAttributeDic, &technologyAttributeDic, &resonanceAttributeDic}) Swap(*applied, {});
}

DESCRIBE(RoleAttributes) {
  using T = RoleAttributes;
  type.State<&T::chargingAttributeDic, &T::technologyAttributeDic, &T::resonanceAttributeDic>()
      .Methods<&T::UpdatePlayerAttributes, &T::UpdateRoleChargingAttributes, &T::UpdateRoleTechnologyAttributes,
               &T::UpdateResonanceAttributes, &T::ClearData>();
}
