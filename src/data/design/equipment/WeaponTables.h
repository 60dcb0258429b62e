#pragma once
#include "data/design/DesignTable.h"
#include "data/design/equipment/WeaponRows.h"

namespace Vantrel::Data::Table {

class WeapomTable : public KelvoTable<int, WeaponData> {
 public:
  bool IsInitEquipped(int id) const { return GetInfo(id)->InitEquipped == 1; }
  std::string GetWeaponDesc(int id) const { return GetInfo(id)->Desc; }

  DESCRIBED(WeapomTable)
};

// Keyed from 1 without gaps, so Count is the highest slot level.
class WeaponUpTable : public KelvoTable<int, WeaponUpData> {
  DESCRIBED(WeaponUpTable)
};

class WeaponStarTable : public KelvoTable<int, WeaponStarData> {
  DESCRIBED(WeaponStarTable)
};

class WeaponStarReqLevelTable : public KelvoTable<int, WeaponStarReqLevelData> {
  DESCRIBED(WeaponStarReqLevelTable)
};

class WeaponSkillTable : public KelvoTable<std::string, WeaponSkillData> {
  DESCRIBED(WeaponSkillTable)
};

class SkillTable : public KelvoTable<int, SkillData> {
  DESCRIBED(SkillTable)
};

class WeaponFragmentsTable : public KelvoTable<int, WeaponFragmentsData> {
 public:
  // 0 and the empty text for an item that is no such fragment.
  int GetWeaponIdByFragid(int fragId) const { return OrBlank(FindByFragment(fragId)).WeaponId; }
  std::string GetWeaponNameByFragid(int fragId) const { return OrBlank(FindByFragment(fragId)).WeaponName; }
  Row FindByFragment(int fragId) const;

  DESCRIBED(WeaponFragmentsTable)
};

}  // namespace Vantrel::Data::Table
