#pragma once
// Combat effectiveness (CE): the player's strength as one number, a weighted sum of the properties' totals.
#include "game/progress/RecordView.h"
#include "game/progress/properties/GamePropSystem.h"

namespace GameDataHelper {

// Unless the server has flagged that BUSINESS_MOD as closed.
bool IsSystemOpened(int systemId);
inline bool IsSystemOpened(Internet::Data::BUSINESS_MOD system) { return IsSystemOpened(static_cast<int>(system)); }

// Base values, equipment, chips and the bonuses of open modules. EQUIP_TYPE{} excludes nothing.
PropValues GetPlayerAllPropTotalValue(Internet::Data::EQUIP_TYPE excludeEquipType, bool IncludeChip);
PropValues GetPropDictionary(PropNameType type, float value);

// Critical damage counts from 150 on, or with IgnoreCritDamage from 0.
float CalcCE(const PropValues& dictPropValue, bool IgnoreCritDamage);
float CalcPlayerCE();

// What a piece adds to the player with that slot empty, at the slot's level but without its breakthroughs.
float CalcWeaponCE(const Internet::Data::Weapon& weapon);
float CalcArmorCE(const Internet::Data::Armor& armor);
// What the chip adds on top of the installed ones.
float CalcChipCE(const Internet::Data::BioChip& chip);
// The player's CE with only these chips.
float CalcChipListCE(const std::vector<engine::Shared<Internet::Data::BioChip>>& chipDatas);
// What the main slots add, and what the sub slots add.
float CalcChipTerminalCE();
float CalcChipShapeCE();

// Both are false for an id that the bag lacks. Armor counts only when the player's level allows its grade.
bool HasMorePowerfulWeapon(int64_t weaponId);
bool HasMorePowerfulArmorToPuton(int64_t armorId);

}  // namespace GameDataHelper
