#pragma once
// What is worn, and what it adds by the server's record.
#include "game/progress/equipment/EquipSystem.h"

namespace Internet::Data {
struct PropInfo;
}

namespace GameDataHelper {

// Only pieces of the server's bag count; without a record, those of the tables. EQUIP_TYPE{} excludes nothing.
PropValues GetPlayerEquippedPropTypes(Internet::Data::EQUIP_TYPE excludeEquipType);
// Without the slots' breakthroughs, and only by each list's first entry of that property.
float GetPlayerEquippedPropValue(PropNameType propType);
engine::Shared<Internet::Data::PropInfo> FindPropFromList(
    const std::vector<engine::Shared<Internet::Data::PropInfo>>& listProps, PropNameType propType);

// The slot's level: 1 offline, 0 without a record of it.
int GetEquipLevel(PartType partType);
// 0 and none when nothing is worn there.
int64_t GetEquippedEquipIdByType(PartType part);
std::optional<EquipResData> GetEquippedEquipResDataByType(PartType part);

// Whether a worn piece or its slot can be upgraded, or a stronger one lies in the bag.
bool ShouldShowEquipReddot();

}  // namespace GameDataHelper
