#pragma once
#include <map>

#include "data/design/DesignTable.h"
#include "data/design/progress/TaskRows.h"

namespace Vantrel::Data::Table {

// For an id without a row, texts are empty, points 0 and the other numbers -1.
class TaskTable : public KelvoTable<int, TaskData> {
 public:
  std::string GetTaskName(int id) const { return OrBlank(GetInfo(id)).Name; }
  int GetTaskPoint(int id) const { return OrBlank(GetInfo(id)).Point; }
  int GetTaskPrevTask(int id) const { return CheckKey(id) ? GetInfo(id)->PrevTaskId : -1; }
  int GetTaskNextTask(int id) const { return CheckKey(id) ? GetInfo(id)->NextTaskId : -1; }
  std::string GetRewardItemsString(int id) const { return OrBlank(GetInfo(id)).Reward; }
  std::string GetSuccessNameString(int id) const { return OrBlank(GetInfo(id)).SuccessName; }
  // 0 when the condition does not end in a number.
  int GetMissonTargetNum(int missonId) const;

  DESCRIBED(TaskTable)
};

class TaskPointRewardTable : public KelvoTable<int, TaskPointRewardData> {
 public:
  // Empty when there is no such box.
  std::string GetRewardItemsString(int missionType, int point) const;

  DESCRIBED(TaskPointRewardTable)
};

class SignRewardTable : public KelvoTable<int, SignRewardData> {
 public:
  // Sorted by day, and kept from the first call on.
  const std::vector<Row>& GetSignRewardData(int group);
  // The days that have a box.
  std::vector<Row> GetSignRewardBoxData(int group) const;

 private:
  std::map<int, std::vector<Row>> daysByGroup_;

  DESCRIBED(SignRewardTable)
};

}  // namespace Vantrel::Data::Table
