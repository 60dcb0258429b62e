/*
 * Names the data table behind each weapon and skill class, and lists the methods that are
 * described along with them. The one lookup written here goes from a fragment back to its weapon's
 * row.
 */
#include "data/design/equipment/WeaponTables.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

DESCRIBE(WeapomTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"Weapon"})
      .Methods<&WeapomTable::IsInitEquipped, &WeapomTable::GetWeaponDesc>();
}

DESCRIBE(WeaponUpTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"EquipSlotLevelUp"}); }

DESCRIBE(WeaponStarTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"WeaponStar"}); }

DESCRIBE(WeaponStarReqLevelTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"WeaponStarLV"}); }

DESCRIBE(WeaponSkillTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"WeaponSkill"}); }

DESCRIBE(SkillTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Skill"}); }

// Goes through the rows, since their key is the weapon. If two weapons share a fragment, the first
// row found wins.
Shared<WeaponFragmentsData> WeaponFragmentsTable::FindByFragment(int fragId) const {
  return FindFirst([&](const WeaponFragmentsData& row) { return row.FragmentId == fragId; });
}

// FindByFragment is not listed here, so it is reachable from C++ but not through this description.
DESCRIBE(WeaponFragmentsTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"WeaponFragments"})
      .Methods<&WeaponFragmentsTable::GetWeaponIdByFragid, &WeaponFragmentsTable::GetWeaponNameByFragid>();
}

}  // namespace Vantrel::Data::Table
