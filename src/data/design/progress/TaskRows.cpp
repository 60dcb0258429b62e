#include "data/design/progress/TaskRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(TaskData) {
  type.Inherits<DataModelBase>()
      .Key<&TaskData::Id>("Key")
      .Columns<&TaskData::Name, &TaskData::Type, &TaskData::FinCondition>()
      .Column<&TaskData::Reward>("MissionReward")
      .Column<&TaskData::PrevTaskId>("PredecessorTask")
      .Column<&TaskData::NextTaskId>("SuccessorTask")
      .Column<&TaskData::Point>("MissionIntegrate")
      .Columns<&TaskData::SuccessName>();
}

DESCRIBE(TaskPointRewardData) {
  type.Inherits<DataModelBase>()
      .Key<&TaskPointRewardData::Id>("Id")
      .Columns<&TaskPointRewardData::MissionType>()
      .Column<&TaskPointRewardData::Point>("RewardFence")
      .Column<&TaskPointRewardData::RewardString>("IntegralReward");
}

DESCRIBE(SignRewardData) {
  type.Inherits<DataModelBase>()
      .Key<&SignRewardData::Id>("Id")
      .Columns<&SignRewardData::Group>()
      .Column<&SignRewardData::day>("Days")
      .Column<&SignRewardData::DayReward>("Everyday")
      .Column<&SignRewardData::DaysReward>("RunningDays")
      .Columns<&SignRewardData::ContinuousBonus>();
}

}  // namespace Vantrel::Data::Model
