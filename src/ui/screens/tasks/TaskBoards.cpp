/*
 * Fills the lines of a task list. Both kinds of line share a heading with name, points and a
 * picture for main or other tasks. A line with an open reward adds progress, reward cells and a
 * button that works only when the task is finished. Its click queues a request for the reward, and
 * a click on a cell opens the item window.
 */
#include "ui/screens/tasks/TaskBoards.h"

#include "data/design/DataManager.h"
#include "data/design/progress/TaskTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/tasks/RewardBoxes.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/RewardItemInfo.h"

using namespace engine;
using namespace Internet::Data;
using Vantrel::Data::LocalData;

void TaskBoard::ShowHeading(const Mission& task) const {
  Widgets::SetText(textName, LocalData().TaskConfig->GetTaskName(task.Key));
  Widgets::SetText(textPoint, LocalData().TaskConfig->GetTaskPoint(task.Key));
  Widgets::SetActive(imageTaskMain, task.MissionType == MISSION_TYPE::MAIN);
  Widgets::SetActive(imageTask, task.MissionType != MISSION_TYPE::MAIN);
}

void TaskItemBoard::UpdateData(Shared<Mission> task, Ref<ItemDetailWindow> itemDetail) {
  // Kept because OnClickGet reads the type and the id later, when the button is pressed.
  curTask = task;
  ShowHeading(*task);
  // Only the first target counts; a task without targets stands at 0. A value of 3 with a goal of
  // 5 gives the text 3/5 and a bar at 0.6.
  const int progress = OrEmpty(task->Targets).empty() ? 0 : task->Targets->front()->Value;
  RewardParts::ShowShare(progressBar, progress, task->TargetNum);
  Widgets::SetText(textProgress, Format("{0}/{1}", progress, task->TargetNum));

  // Without this, a second update would leave two handlers on the button, and one click would ask
  // twice.
  wired_.Release();
  if (task->Finish) wired_.OnClick(btnGet, On<&TaskItemBoard::OnClickGet>(this));
  btnGet->SetInteractable(task->Finish);
  HudHelper::SetSprite(btnGet, task->Finish ? spBtnGet : spBtnGetDisable);

  for (const auto& cell : RewardParts::FillCells(rewardList, LocalData().TaskConfig->GetRewardItemsString(task->Key))) {
    // Holds its own reference to the window, since the click comes after this method has ended.
    cell->clickHandler.Add([itemDetail](Ref<RewardItemInfo>, RewardItemClickData clicked) {
      ExtensionMethods::OpenObjClickedClose(itemDetail->Owner());
      itemDetail->UpdateItem(clicked.itemCode);
    });
  }
}

void TaskItemBoard::OnClickGet() {
  using E = NetworkEvent;
  // The line's own object travels with the request, beside the type and id of the mission.
  EventManager::QueueEvent(E::With<&E::missionType, &E::longParam1, &E::goParam1>(
      NetworkEventType::GetMissionReward, curTask->MissionType, curTask->Id, Owner()));
}

DESCRIBE(TaskBoard) {
  using T = TaskBoard;
  type.Inherits<Component>().Fields<&T::textName, &T::textPoint, &T::imageTask, &T::imageTaskMain>();
}

DESCRIBE(TaskItemBoard) {
  using T = TaskItemBoard;
  type.Inherits<TaskBoard>()
      .Fields<&T::progressBar, &T::textProgress, &T::btnGet, &T::spBtnGet, &T::spBtnGetDisable, &T::rewardList>()
      .State<&T::curTask>()
      .Methods<&T::UpdateData, &T::OnClickGet>();
}

DESCRIBE(TaskItemBoardCompleted) { type.Inherits<TaskBoard>().Methods<&TaskItemBoardCompleted::UpdateData>(); }
