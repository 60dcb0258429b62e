#pragma once
#include "data/design/DesignTable.h"
#include "data/design/properties/PropertyRows.h"

namespace Vantrel::Data::Table {

// The vocabulary by which all other tables name properties.
class PropTypeTable : public KelvoTable<int, PropTypeData> {
 public:
  // The property's number. Throws for a name that no row has exactly.
  int Get(const std::string& name) const;
  int GetSortId(int propId) const { return GetInfo(propId)->SortID; }

  DESCRIBED(PropTypeTable)
};

class InitPropTable : public KelvoTable<int, InitPropData> {
  DESCRIBED(InitPropTable)
};

class RoleTechnologyTable : public KelvoTable<int, RoleTechnologyData> {
 public:
  // By `GiftID`, not by the key.
  Row GetRoleTechnologyConfig(int id) const;

  DESCRIBED(RoleTechnologyTable)
};

class RoleTechnologyCosumeTable : public KelvoTable<int, RoleTechnologyCosumeData> {
  DESCRIBED(RoleTechnologyCosumeTable)
};

class RoleChargingTable : public KelvoTable<int, RoleChargingData> {
  DESCRIBED(RoleChargingTable)
};

}  // namespace Vantrel::Data::Table
