#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One task.
struct TaskData : DataModelBase {
  int Id = 0;
  std::string Name;
  int Type = 0;
  std::string FinCondition;  // parts joined by "_"; the last is the target number
  std::string Reward;        // "kind:id:count|..."
  int PrevTaskId = 0;
  int NextTaskId = 0;
  int Point = 0;
  std::string SuccessName;

  DESCRIBED(TaskData)
};

// A reward box for task points.
struct TaskPointRewardData : DataModelBase {
  int Id = 0;
  int MissionType = 0;
  int Point = 0;
  std::string RewardString;  // "kind:id:count|..."

  DESCRIBED(TaskPointRewardData)
};

// One day of a sign-in cycle.
struct SignRewardData : DataModelBase {
  int Id = 0;
  int Group = 0;
  int day = 0;
  std::string DayReward;   // "kind:id:count|..."
  std::string DaysReward;  // empty on days without a box
  std::string ContinuousBonus;

  DESCRIBED(SignRewardData)
};

}  // namespace Vantrel::Data::Model
