#include "data/design/buffs/BuffWeightRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(BuffWeightData) {
  type.Inherits<DataModelBase>().Key<&BuffWeightData::Id>("id").Column<&BuffWeightData::WeightRate>("weightRate");
}

DESCRIBE(BuffChapterData) {
  type.Inherits<DataModelBase>()
      .Key<&BuffChapterData::Id>("id")
      .Columns<&BuffChapterData::BuffID, &BuffChapterData::ChapterID>()
      .Column<&BuffChapterData::WeightRate>("weightRate");
}

DESCRIBE(BuffWeaponFragData) {
  type.Inherits<DataModelBase>()
      .Key<&BuffWeaponFragData::Id>("id")
      .Columns<&BuffWeaponFragData::DifficultyID, &BuffWeaponFragData::BuffID>()
      .Column<&BuffWeaponFragData::WeightRate>("weightRate");
}

}  // namespace Vantrel::Data::Model
