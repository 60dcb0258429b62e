#include "data/design/chapters/ChallengeRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(ChallengeData) {
  type.Inherits<DataModelBase>()
      .Key<&ChallengeData::InstanceID>("InstanceID")
      .Columns<&ChallengeData::InstanceType, &ChallengeData::InstanceEntranceID, &ChallengeData::InstanceName,
               &ChallengeData::InstanceDescription, &ChallengeData::LV, &ChallengeData::DailyCount,
               &ChallengeData::DailyFrequency, &ChallengeData::DailyFrequencyDiamonds, &ChallengeData::TimeCfgID,
               &ChallengeData::Icon, &ChallengeData::Show>();
}

DESCRIBE(ChallengeGroupData) {
  type.Inherits<DataModelBase>()
      .Key<&ChallengeGroupData::InstanceEntranceID>("InstanceEntranceID")
      .Columns<&ChallengeGroupData::InstanceType, &ChallengeGroupData::InstanceName, &ChallengeGroupData::Show,
               &ChallengeGroupData::Icon>()
      .Column<&ChallengeGroupData::PropId>("Propld")
      .Columns<&ChallengeGroupData::Desc>();
}

}  // namespace Vantrel::Data::Model
