#include "game/progress/properties/CombatEffectiveness.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/properties/PropertyTables.h"
#include "engine/base/types/Describe.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/equipment/EquippedQueries.h"
#include "game/progress/properties/PropSums.h"
#include "game/progress/properties/RoleAttributes.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using namespace Internet::Data;
using Vantrel::Data::LocalData;

namespace GameDataHelper {
namespace {

constexpr EQUIP_TYPE noSlot{};

template <class Values>
void AddAll(PropValues& totals, const Values& values) {
  for (const auto& [type, value] : values) totals[type] += static_cast<float>(value);
}

// The player with one slot empty, against whom any number of pieces for that slot are measured.
class EmptySlot {
 public:
  explicit EmptySlot(EQUIP_TYPE slot)
      : totals_(GetPlayerAllPropTotalValue(slot, true)),
        effectiveness_(CalcCE(totals_, false)),
        levels_(RecordView::Current().LevelsOf(slot)) {}

  float GainOf(const PropSums::Piece& piece) const {
    if (!levels_) return 0;
    PropValues totals = totals_;
    PropSums::AddPiece(totals, piece, {.Level = levels_->Level});
    return CalcCE(totals, false) - effectiveness_;
  }

 private:
  PropValues totals_;
  float effectiveness_;
  std::optional<RecordView::SlotLevels> levels_;
};

template <class T, class F>
bool HasStronger(const RecordView::Pieces<T>& bag, int64_t id, F canBeWorn) {
  const Shared<T> own = bag.ValueOr(id);
  if (!own) return false;
  const PropSums::Piece piece = *own;
  const EmptySlot slot(piece.Slot);
  const float gain = slot.GainOf(piece);
  return std::ranges::any_of(bag, [&](const auto& entry) {
    const Shared<T>& other = entry.second;
    return other && PropSums::Piece(*other).Slot == piece.Slot && canBeWorn(*other) && slot.GainOf(*other) > gain;
  });
}

float GainOverChipsOf(const ListOf<int64_t>& slots) {
  std::vector<Shared<BioChip>> chips;
  for (const int64_t id : OrEmpty(slots)) chips.push_back(RecordView::Current().Chips().ValueOr(id));
  return CalcPlayerCE() - CalcChipListCE(chips);
}

}  // namespace

bool IsSystemOpened(int systemId) {
  return !OrEmpty(OrEmpty(RecordView::Current()->BusinessModControl).BusinessModNotFlag)
              .ValueOr(BUSINESS_MOD{systemId});
}

PropValues GetPlayerAllPropTotalValue(EQUIP_TYPE excludeEquipType, bool IncludeChip) {
  const RoleAttributes& role = RoleAttributes::Instance();
  PropValues totals;
  for (const auto& [type, prop] : GamePropSystem::MapPropTypeToData) totals.Add(type, prop->baseValue);
  AddAll(totals, GetPlayerEquippedPropTypes(excludeEquipType));
  if (IncludeChip) AddAll(totals, ChipSystem::Instance().mPropNameTypeList);
  if (IsSystemOpened(BUSINESS_MOD::RECHARGE)) AddAll(totals, role.chargingAttributeDic);
  if (IsSystemOpened(BUSINESS_MOD::TECH)) AddAll(totals, role.technologyAttributeDic);
  AddAll(totals, role.resonanceAttributeDic);
  return totals;
}

PropValues GetPropDictionary(PropNameType type, float value) { return {{type, value}}; }

float CalcCE(const PropValues& dictPropValue, bool IgnoreCritDamage) {
  constexpr int counted = 2;
  constexpr float plainCritDamage = 150;
  const auto& weights = *LocalData().PropTypeConfig;
  float sum = 0;
  for (const auto& [type, total] : dictPropValue) {
    const auto& row = weights[static_cast<int>(type)];
    if (!row || row->IsCaluCE != counted) continue;
    const float value = type == PropNameType::pCritDamage && !IgnoreCritDamage ? total - plainCritDamage : total;
    const float raise = row->RelationID == 0 ? 0 : dictPropValue.ValueOr(PropNameType{row->RelationID});
    sum += row->CEFactor * value * (1 + raise / 100);
  }
  return sum;
}

float CalcPlayerCE() { return CalcCE(GetPlayerAllPropTotalValue(noSlot, true), false); }

float CalcWeaponCE(const Weapon& weapon) { return EmptySlot(EQUIP_TYPE::WEAPON).GainOf(weapon); }
float CalcArmorCE(const Armor& armor) { return EmptySlot(armor.ArmorType).GainOf(armor); }

float CalcChipCE(const BioChip& chip) {
  PropValues totals = GetPlayerAllPropTotalValue(noSlot, true);
  const float without = CalcCE(totals, false);
  PropSums::AddBaseValues(totals, chip.Props);
  return CalcCE(totals, false) - without;
}

float CalcChipListCE(const std::vector<Shared<BioChip>>& chipDatas) {
  PropValues totals = GetPlayerAllPropTotalValue(noSlot, false);
  for (const Shared<BioChip>& chip : chipDatas) PropSums::AddBaseValues(totals, OrEmpty(chip).Props);
  return CalcCE(totals, false);
}

float CalcChipTerminalCE() { return GainOverChipsOf(RecordView::Current().Slots().SubBioChipSlots); }
float CalcChipShapeCE() { return GainOverChipsOf(RecordView::Current().Slots().MainBioChipSlots); }

bool HasMorePowerfulWeapon(int64_t weaponId) {
  return HasStronger(RecordView::Current().Weapons(), weaponId, [](const Weapon&) { return true; });
}

bool HasMorePowerfulArmorToPuton(int64_t armorId) {
  const RecordView record = RecordView::Current();
  return HasStronger(record.Armors(), armorId, [&](const Armor& armor) {
    const auto& grade = LocalData().ArmorGradeConfig->GetInfo(armor.Grade);
    return grade && grade->ReqLevel <= record.Level();
  });
}

DESCRIBE_NAMESPACE(GameDataHelper) {
  type.Methods<Overload<bool(int)>(&IsSystemOpened), Overload<bool(BUSINESS_MOD)>(&IsSystemOpened),
               &GetPlayerAllPropTotalValue, &GetPropDictionary, &CalcCE, &CalcPlayerCE, &CalcWeaponCE, &CalcArmorCE,
               &CalcChipCE, &CalcChipListCE, &CalcChipTerminalCE, &CalcChipShapeCE, &HasMorePowerfulWeapon,
               &HasMorePowerfulArmorToPuton>();
}

}  // namespace GameDataHelper
