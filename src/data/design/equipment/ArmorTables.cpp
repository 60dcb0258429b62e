/*
 * Names the data table of each armor class and implements the lookups that need more than the
 * row's key. Main and sub properties are found by grade, quality, quality level and part through
 * an index, which is filled on first use. The grade table answers from its own key instead.
 */
#include "data/design/equipment/ArmorTables.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

DESCRIBE(ArmorTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"Armor"}).Methods<&ArmorTable::IsInitEquipped>();
}

int ArmorGradeTable::GetArmorReqLevel(int grade) const {
  // The row is dereferenced at once below, so an unknown grade has to be stopped here.
  if (!CheckKey(grade)) throw KeyNotFound();
  return GetInfo(grade)->ReqLevel;
}

DESCRIBE(ArmorGradeTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"ArmorGrade"})
      .Methods<&ArmorGradeTable::GetArmorReqLevel>();
}

DESCRIBE(ArmorQualityTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"ArmorQuality"}); }

void ArmorMainPropertyTable::Init() {
  MapIDToData.Fill(*this, [](const ArmorMainPropertyData& row) {
    // The order must follow the fields of ArmorIds. Quality and part are both strings, so swapping
    // them would still compile, but lookups would no longer match.
    return Ids{row.Grade, row.Quality, row.QualityLevel, row.EquipPart};
  });
}

// Takes the four values in the same order as the index key. Init() runs again on each call for as
// long as the index stays empty.
Shared<ArmorMainPropertyData> ArmorMainPropertyTable::GetArmorMainPropertyData(int grade, const std::string& quality,
                                                                               int qualityLevel,
                                                                               const std::string& part) {
  if (MapIDToData.empty()) Init();
  return MapIDToData.Find({grade, quality, qualityLevel, part});
}

DESCRIBE(ArmorMainPropertyTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"ArmorProperty"})
      .Methods<&ArmorMainPropertyTable::Init, &ArmorMainPropertyTable::GetArmorMainPropertyData>();
}

void ArmorSubPropTable::Init() {
  MapIDToData.Fill(*this, [](const ArmorSubPropData& row) {
    // This row calls the part Part, but it fills the EquipPart field of the key.
    return Ids{row.Grade, row.Quality, row.QualityLevel, row.Part};
  });
}

Shared<ArmorSubPropData> ArmorSubPropTable::GetArmorSubPropertyData(int grade, const std::string& quality,
                                                                    int qualityLevel, const std::string& part) {
  // The two property tables fill their indexes separately, so using one does not prepare the
  // other.
  if (MapIDToData.empty()) Init();
  return MapIDToData.Find({grade, quality, qualityLevel, part});
}

DESCRIBE(ArmorSubPropTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"ArmorVice"})
      .Methods<&ArmorSubPropTable::Init, &ArmorSubPropTable::GetArmorSubPropertyData>();
}

DESCRIBE(ArmorReformExpendTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"RemouldExpend"}); }

DESCRIBE(ArmorTuningExpendTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"TuningExpend"}); }

DESCRIBE(ArmorDecomposeTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"armor_decompose"}); }

}  // namespace Vantrel::Data::Table
