/*
 * Finds the resonance row that fits what is worn and turns its three values into bonuses by
 * property. When no row fits, the result is an empty dictionary, so callers can add it up without
 * a special case.
 */
#include "data/design/equipment/EquipTables.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Table {

// Works for any row with these three members. A value of 0 still gets its entry.
template <class Resonance>
static PropBonuses BonusesOf(const Resonance& row) {
  return {{PropNameType::MaxHp, row.ValueHP},
          {PropNameType::Attack, row.ValueAttack},
          {PropNameType::DamageDown, row.ValueReduceDamage}};
}

DESCRIBE(ResourceTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Equip_Resource"}); }

PropBonuses ArmorResonanceTable::GetDataByResonancegRradeAndQuality(int grade, int quality, int count) const {
  const Row found =
      FindFirst([&](const ArmotResonanceData& row) { return row.ArmorStep == grade && row.Quality == quality; });
  // The row is tested before it is read. With a row that needs 4 pieces, a count of 3 gives
  // nothing and 4 gives the bonuses.
  return found && found->PartsNum <= count ? BonusesOf(*found) : PropBonuses();
}

DESCRIBE(ArmorResonanceTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"ArmorResonance"})
      .Methods<&ArmorResonanceTable::GetDataByResonancegRradeAndQuality>();
}

PropBonuses EquipResonanceTable::GetDataByResonanceLevel(int level) const {
  // The level must match exactly: with rows for 5 and 10, level 7 gives nothing.
  const Row found = FindFirst([&](const EquipResonanceData& row) { return row.PartsLv == level; });
  return found ? BonusesOf(*found) : PropBonuses();
}

DESCRIBE(EquipResonanceTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"EquipResonance"})
      .Methods<&EquipResonanceTable::GetDataByResonanceLevel>();
}

DESCRIBE(EquipTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Part"}).Methods<&EquipTable::IsInitEquipped>();
}

}  // namespace Vantrel::Data::Table
