#pragma once
// What the weapon screens ask before they offer an upgrade. An `int weaponId` is a weapon's Code.
#include "data/design/equipment/WeaponRows.h"
#include "data/design/items/ItemRows.h"
#include "game/progress/equipment/UpgradeRules.h"

struct SkillIdLevel {
  int id = 0;
  int level = 0;

  DESCRIBED(SkillIdLevel)
};

namespace GameDataHelper {

// Empty for a type without a name.
std::string GetWeaponTypeName(Internet::Data::WEAPON_TYPE type);
std::string GetSkillTypeNameByTypeId(int skillType);

bool HaveWeapon(int weaponCode);
bool CanWeaponSlotUpgrade();
// By its key in the bag.
bool CanWeaponStarUpgrade(int64_t weaponId);

inline int GetMaxWeaponStar() { return 3; }
inline int GetLevelNumOfWeaponStar(int /*star*/) { return 4; }
UpgradeRules::StarRow GetWeaponStarData(int weaponId, int star, int starLevel);
UpgradeRules::StarRow GetNextLevelWeaponStarData(int weaponId, int star, int starLevel);
std::vector<UpgradeRules::StarRow> GetAllWeaponStarData(int weaponId);
int GetWeaponStarReqLevel(int star, int starLevel);
// None and -1 for a step without a cost. Both throw AbsentValue when there is no such step.
engine::Shared<Vantrel::Data::Model::ItemData> GetWeaponStarExpendItem(int weaponId, int star, int starLevel);
int GetWeaponStarExpendItemNum(int weaponId, int star, int starLevel);

// Empty and -1 for a skill without a row.
std::string GetSkillTypeNameBySkillId(int skillId);
int GetSkillLevelBySkillId(int skillId);
std::vector<SkillIdLevel> GetWeaponSkillList(const Internet::Data::Weapon& weaponData);
// All levels of that skill, ascending.
std::vector<engine::Shared<Vantrel::Data::Model::SkillData>> GetSameMainIdSkills(int skillId);

}  // namespace GameDataHelper
