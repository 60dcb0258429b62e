/*
 * Names the source of each property table and adds the searches that go by something other than
 * the key. Other tables name a property by its text, and PropTypeTable turns that text into the
 * number used in code.
 */
#include "data/design/properties/PropertyTables.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

int PropTypeTable::Get(const std::string& name) const {
  // The comparison is exact, so a name with "%" and its twin without it find different rows.
  const Row found = FindFirst([&](const PropTypeData& row) { return row.Name == name; });
  if (!found) throw std::runtime_error("属性类型表中不包含" + name + "属性");
  return found->EnumID;
}

DESCRIBE(PropTypeTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"PropEnum"})
      .Methods<&PropTypeTable::Get, &PropTypeTable::GetSortId>();
}

DESCRIBE(InitPropTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"PlayerProp_Init"}); }

Shared<RoleTechnologyData> RoleTechnologyTable::GetRoleTechnologyConfig(int id) const {
  // Gives null when no row has this GiftID.
  return FindFirst([&](const RoleTechnologyData& row) { return row.GiftID == id; });
}

DESCRIBE(RoleTechnologyTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"CharacterGift"})
      .Methods<&RoleTechnologyTable::GetRoleTechnologyConfig>();
}

DESCRIBE(RoleTechnologyCosumeTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"GiftExpend"}); }

DESCRIBE(RoleChargingTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"RoleCharging"}); }

}  // namespace Vantrel::Data::Table
