#include "data/design/progress/TaskTables.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

int TaskTable::GetMissonTargetNum(int missonId) const {
  const Shared<TaskData>& task = GetInfo(missonId);
  if (!task) return -1;
  return TryParse<int>(task->FinCondition.substr(task->FinCondition.rfind('_') + 1)).value_or(0);
}

DESCRIBE(TaskTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"mission"})
      .Methods<&TaskTable::GetTaskName, &TaskTable::GetTaskPoint, &TaskTable::GetTaskPrevTask,
               &TaskTable::GetTaskNextTask, &TaskTable::GetRewardItemsString, &TaskTable::GetSuccessNameString,
               &TaskTable::GetMissonTargetNum>();
}

std::string TaskPointRewardTable::GetRewardItemsString(int missionType, int point) const {
  const Row box =
      FindFirst([&](const TaskPointRewardData& row) { return row.MissionType == missionType && row.Point == point; });
  return OrBlank(box).RewardString;
}

DESCRIBE(TaskPointRewardTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"mission_reward_points"})
      .Methods<&TaskPointRewardTable::GetRewardItemsString>();
}

const std::vector<Shared<SignRewardData>>& SignRewardTable::GetSignRewardData(int group) {
  const auto [entry, isNew] = daysByGroup_.try_emplace(group);
  if (isNew) {
    entry->second = FindAll([&](const SignRewardData& row) { return row.Group == group; });
    std::ranges::sort(entry->second, {}, &SignRewardData::day);
  }
  return entry->second;
}

std::vector<Shared<SignRewardData>> SignRewardTable::GetSignRewardBoxData(int group) const {
  return FindAll([&](const SignRewardData& row) { return row.Group == group && !row.DaysReward.empty(); });
}

DESCRIBE(SignRewardTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"sign_in_award"})
      .Methods<&SignRewardTable::GetSignRewardData, &SignRewardTable::GetSignRewardBoxData>();
}

}  // namespace Vantrel::Data::Table
