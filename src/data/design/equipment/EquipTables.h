#pragma once
#include "data/design/DesignTable.h"
#include "data/design/equipment/EquipRows.h"
#include "data/design/properties/PropNameType.h"

namespace Vantrel::Data::Table {

using PropBonuses = engine::Dictionary<PropNameType, int>;

class ResourceTable : public KelvoTable<std::string, ResourceData> {
  DESCRIBED(ResourceTable)
};

class ArmorResonanceTable : public KelvoTable<int, ArmotResonanceData> {
 public:
  // Only the first row of that grade and quality counts: empty when it needs more than `count` pieces.
  PropBonuses GetDataByResonancegRradeAndQuality(int grade, int quality, int count) const;

  DESCRIBED(ArmorResonanceTable)
};

class EquipResonanceTable : public KelvoTable<int, EquipResonanceData> {
 public:
  PropBonuses GetDataByResonanceLevel(int level) const;

  DESCRIBED(EquipResonanceTable)
};

// Not in the design database; scripts may make one.
class EquipTable : public KelvoTable<int, EquipData> {
 public:
  bool IsInitEquipped(int id) const { return GetInfo(id)->IsInitEquipped == 1; }

  DESCRIBED(EquipTable)
};

}  // namespace Vantrel::Data::Table
