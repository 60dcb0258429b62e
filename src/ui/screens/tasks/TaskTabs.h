#pragma once
// The three tabs of the task page. Each shows the points of its kind, the boxes that they open, and the tasks.
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wired.h"

namespace engine {
class ScrollView;
}

namespace Internet::Data {
struct Mission;
}

class ItemDetailWindow;
class TaskBoxPoint;

class TaskTab : public engine::Component {
 public:
  engine::Ref<engine::Transform> taskList;
  engine::Ref<engine::SceneObject> taskItemPrefab, completedItemPrefab;
  engine::Ref<engine::SceneObject> emptyNote;  // while there is no task
  engine::Ref<engine::Label> textTotalPoint;
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::ScrollView> scrollRect;
  engine::Ref<ItemDetailWindow> itemDetail;

  virtual void Refresh() = 0;
  void ResetScroll();

 protected:
  // Those to claim first, then the open ones, then the rewarded.
  void ShowBoards(std::vector<engine::Shared<Internet::Data::Mission>> tasks);

  DESCRIBED(TaskTab)
};

// Of tasks that the server renews.
class TaskTabTimed : public TaskTab {
 public:
  std::vector<engine::Ref<TaskBoxPoint>> boxPoints;
  engine::Ref<engine::Label> textCountDownTime;

 protected:
  void Show(Internet::Data::MISSION_TYPE kind, const engine::Dictionary<int32_t, int64_t>& idsByKey);

  DESCRIBED(TaskTabTimed)
};

class TaskTabDay : public TaskTabTimed {
 public:
  void Refresh() override;

 protected:
  void OnFrame() override;

  DESCRIBED(TaskTabDay)
};

class TaskTabWeek : public TaskTabTimed {
 public:
  engine::Ref<engine::Label> textDay;

  void Refresh() override;

 protected:
  void OnFrame() override;

  DESCRIBED(TaskTabWeek)
};

// It shows one box at a time, and of each chain of tasks the present step.
class TaskTabMain : public Wired<TaskTab> {
 public:
  engine::Ref<engine::Button> btnBox;
  engine::Ref<engine::Label> textBoxPoint, textProgress;
  engine::Ref<engine::SceneObject> effectBoxReward;  // while the box can be opened
  engine::Ref<engine::SceneObject> boxOpen;          // when the last one is taken

  void Refresh() override;
  void RefreshUpArea();
  void RefreshTaskBoardList();

  DESCRIBED(TaskTabMain)
};
