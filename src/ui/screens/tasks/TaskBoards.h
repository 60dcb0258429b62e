/*
 * Declares the two kinds of line in a task list over a base that writes their common heading. The
 * open kind keeps its mission for a later click, while the completed kind only shows it.
 */
#pragma once
// The lines of a list of tasks.
#include "engine/base/Nullable.h"
#include "ui/framework/screen/Wired.h"

class ItemDetailWindow;

namespace Internet::Data {
struct Mission;
}

class TaskBoard : public engine::Component {
 public:
  engine::Ref<engine::Label> textName, textPoint;
  engine::Ref<engine::Image> imageTask, imageTaskMain;

 protected:
  void ShowHeading(const Internet::Data::Mission& task) const;

  DESCRIBED(TaskBoard)
};

// A task whose reward is still to come.
class TaskItemBoard : public Wired<TaskBoard> {
 public:
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::Label> textProgress;
  engine::Ref<engine::Button> btnGet;
  engine::Ref<engine::Sprite> spBtnGet, spBtnGetDisable;
  engine::Ref<engine::Transform> rewardList;

  // Shared, so the mission lives on while the line needs it. UpdateData must have set it before
  // OnClickGet runs.
  engine::Shared<Internet::Data::Mission> curTask;

  // The board does not store the window; only the clicks of its reward cells hold it.
  void UpdateData(engine::Shared<Internet::Data::Mission> task, engine::Ref<ItemDetailWindow> itemDetail);
  void OnClickGet();

  DESCRIBED(TaskItemBoard)
};

class TaskItemBoardCompleted : public TaskBoard {
 public:
  void UpdateData(const Internet::Data::Mission& task) { ShowHeading(task); }

  DESCRIBED(TaskItemBoardCompleted)
};
