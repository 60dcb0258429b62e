#include "game/progress/equipment/EquippedQueries.h"

#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "game/progress/properties/PropSums.h"
#include "net/game/messages/equipment/SlotMessages.h"

using namespace engine;
using namespace Internet::Data;

namespace GameDataHelper {
namespace {

bool CanImprove(EQUIP_TYPE slot, int64_t wornId) {
  const int64_t* const inSlot = OrEmpty(RecordView::Current().Slots().EquipSlots).Find(slot);
  if (slot == EQUIP_TYPE::WEAPON) {
    return CanWeaponSlotUpgrade() || CanWeaponStarUpgrade(wornId) || (inSlot && HasMorePowerfulWeapon(*inSlot));
  }
  return CanArmorSlotUpgrade(slot) || CanArmorReform(wornId) || (inSlot && HasMorePowerfulArmorToPuton(*inSlot));
}

}  // namespace

PropValues GetPlayerEquippedPropTypes(EQUIP_TYPE excludeEquipType) {
  const EquipSystem& equipment = EquipSystem::Instance();
  const Shared<PlayerInfo> record = PlayerModel::ServerRecord();
  return record ? equipment.SumsByRecord(*record, excludeEquipType) : equipment.SumsByTables(excludeEquipType);
}

float GetPlayerEquippedPropValue(PropNameType propType) {
  const RecordView record = RecordView::Current();
  float sum = 0;
  for (const auto& [part, id] : EquipSystem::Instance().CurrentEquipped) {
    const std::optional<PropSums::Piece> piece = PropSums::FindPiece(record, id);
    const auto levels = piece ? record.LevelsOf(piece->Slot) : std::nullopt;
    if (!levels) continue;
    sum += PropSums::ValueAt(OrEmpty(FindPropFromList(OrEmpty(piece->Growing), propType)), {.Level = levels->Level});
    sum += OrEmpty(FindPropFromList(OrEmpty(piece->Fixed), propType)).BaseValue;
  }
  return sum;
}

Shared<PropInfo> FindPropFromList(const std::vector<Shared<PropInfo>>& listProps, PropNameType propType) {
  for (const Shared<PropInfo>& prop : listProps) {
    if (prop && PropNameType{prop->PropType} == propType) return prop;
  }
  return nullptr;
}

int GetEquipLevel(PartType partType) {
  if (!PlayerModel::IsNet()) return 1;
  const auto levels = RecordView::Current().LevelsOf(static_cast<EQUIP_TYPE>(partType));
  return levels ? levels->Level : 0;
}

int64_t GetEquippedEquipIdByType(PartType part) { return EquipSystem::Instance().CurrentEquipped.ValueOr(part); }

std::optional<EquipResData> GetEquippedEquipResDataByType(PartType part) {
  const int64_t* const id = EquipSystem::Instance().CurrentEquipped.Find(part);
  return id ? std::optional(EquipSystem::Instance().GetEquipResData(*id)) : std::nullopt;
}

bool ShouldShowEquipReddot() {
  return std::ranges::any_of(EquipSystem::Instance().CurrentEquipped, [](const auto& worn) {
    return CanImprove(static_cast<EQUIP_TYPE>(worn.first), worn.second);
  });
}

DESCRIBE_NAMESPACE(GameDataHelper) {
  type.Methods<&GetPlayerEquippedPropTypes, &GetPlayerEquippedPropValue, &FindPropFromList, &GetEquipLevel,
               &GetEquippedEquipIdByType, &GetEquippedEquipResDataByType, &ShouldShowEquipReddot>();
}

}  // namespace GameDataHelper
