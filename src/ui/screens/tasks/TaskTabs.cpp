/*
 * Fills the daily, weekly and main tabs of a task page from the mission state of the current
 * record. Each refresh reads the points, sets the reward boxes and the bar, then gathers the
 * missions by id and rebuilds the boards. The timed tabs show a row of boxes and a countdown
 * renewed in OnFrame. The main tab shows one box at a time and only the present steps of its
 * chains.
 */
#include "ui/screens/tasks/TaskTabs.h"

#include "data/design/DataManager.h"
#include "data/design/progress/TaskTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/extensions/Hierarchy.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/screens/tasks/RewardBoxes.h"
#include "ui/screens/tasks/TaskBoards.h"
#include "ui/widgets/items/Countdown.h"
#include "ui/widgets/items/ItemDetailWindow.h"

using namespace engine;
using namespace Internet::Data;
using Widgets::SetText;

namespace {

// Looked up anew on each call, so a refresh works on the record as it is at that moment.
const MissionState& State() { return OrEmpty(RecordView::Current()->MissionState); }

const MissionIntegral& PointsOf(MISSION_TYPE kind) { return OrEmpty(OrEmpty(State().MissionIntegrals).ValueOr(kind)); }

// Thresholds and taken flags are read by the same index, so the shorter list sets the limit: 5
// thresholds with 4 flags count as 4 boxes.
size_t BoxCount(const MissionIntegral& points) {
  return std::min(OrEmpty(points.RewardIntegrals).size(), OrEmpty(points.Rewarded).size());
}

std::vector<Shared<Mission>> TasksOf(const Dictionary<int32_t, int64_t>& idsByKey) {
  std::vector<Shared<Mission>> tasks;
  for (const auto& [key, id] : idsByKey) {
    // An id without a mission is left out, so the result can be shorter than the dictionary.
    if (const Shared<Mission> task = OrEmpty(State().Missions).ValueOr(id)) tasks.push_back(task);
  }
  return tasks;
}

// Goes from key to id to mission, and gives null if either step finds nothing.
Shared<Mission> MainTask(int key) {
  const int64_t* const id = OrEmpty(State().MainMissions).Find(key);
  return id ? OrEmpty(State().Missions).ValueOr(*id) : nullptr;
}

// Keeps one step of a chain. If 1 and 2 are rewarded and 3 and 4 are not, 1 and 2 drop out because
// a next task exists, 4 drops out because 3 is not rewarded, and 3 stays. A rewarded task stays
// only when no next one is found, as at the end of a chain.
bool IsPresentStep(const Mission& task) {
  const auto& table = *Vantrel::Data::LocalData().TaskConfig;
  if (task.Rewarded) return !MainTask(table.GetTaskNextTask(task.Key));
  const Shared<Mission> before = MainTask(table.GetTaskPrevTask(task.Key));
  return !before || before->Rewarded;
}

}  // namespace

void TaskTab::ResetScroll() { scrollRect->SetNormalizedPosition({0, 1}); }

void TaskTab::ShowBoards(std::vector<Shared<Mission>> tasks) {
  // False sorts before true: finished tasks with a reward to collect come first, then unfinished
  // ones, then the rewarded. The stable sort keeps the given order within each group.
  std::ranges::stable_sort(tasks, {}, [](const auto& task) { return std::pair(task->Rewarded, !task->Finish); });
  // The boards are made afresh each time, so the old ones must go or the list would grow with
  // every refresh.
  ExtensionMethods::DestroyChildren(taskList);
  Widgets::SetActive(emptyNote, tasks.empty());
  for (const Shared<Mission>& task : tasks) {
    if (task->Rewarded) {
      Instantiate(completedItemPrefab, taskList)->GetComponent<TaskItemBoardCompleted>()->UpdateData(*task);
    } else {
      Instantiate(taskItemPrefab, taskList)->GetComponent<TaskItemBoard>()->UpdateData(task, itemDetail);
    }
  }
}

void TaskTabTimed::Show(MISSION_TYPE kind, const Dictionary<int32_t, int64_t>& idsByKey) {
  const MissionIntegral& points = PointsOf(kind);
  const std::vector<int32_t>& thresholds = OrEmpty(points.RewardIntegrals);
  SetText(textTotalPoint, points.CurIntegral);
  // Stays within the boxes of the scene and both lists. It also guards the access to Rewarded,
  // since a missing list counts as no boxes.
  for (size_t i = 0; i < std::min(boxPoints.size(), BoxCount(points)); ++i)
    boxPoints[i]->UpdateData(kind, static_cast<int>(i), thresholds[i], points.CurIntegral, (*points.Rewarded)[i]);
  // The last threshold is the full bar: with 20, 60 and 100, a score of 50 fills half. This takes
  // the list to be in rising order.
  RewardParts::ShowShare(progressBar, points.CurIntegral, thresholds.empty() ? 0 : thresholds.back());
  ShowBoards(TasksOf(idsByKey));
}

void TaskTabDay::Refresh() { Show(MISSION_TYPE::DAILY, OrEmpty(State().DailyMissions)); }

void TaskTabDay::OnFrame() { SetText(textCountDownTime, Countdown::ClockText(Countdown::ToNextDay())); }

void TaskTabWeek::Refresh() { Show(MISSION_TYPE::WEEKLY, OrEmpty(State().WeeklyMissions)); }

void TaskTabWeek::OnFrame() {
  // Read once, so that the days and the clock show the same moment.
  const TimeSpan left = Countdown::ToNextWeek();
  SetText(textDay, Format("{0}天", left / std::chrono::days(1)));
  SetText(textCountDownTime, Countdown::ClockText(left));
}

void TaskTabMain::Refresh() {
  RefreshUpArea();
  RefreshTaskBoardList();
}

void TaskTabMain::RefreshUpArea() {
  const MissionIntegral& points = PointsOf(MISSION_TYPE::MAIN);
  SetText(textTotalPoint, points.CurIntegral);
  // Without a box there is nothing to index below, and those controls keep their present look.
  if (BoxCount(points) == 0) return;
  // Stops at the first box not yet taken, or at the last if all are. Flags of true, true, false
  // give 2, and so do three times true.
  size_t box = 0;
  while (box + 1 < BoxCount(points) && (*points.Rewarded)[box]) ++box;
  const int needed = (*points.RewardIntegrals)[box];
  // A taken box is not ready, however many points there are. With 80 points of 100 needed, an
  // untaken box is not ready either.
  const bool isTaken = (*points.Rewarded)[box], isReady = !isTaken && points.CurIntegral >= needed;

  SetText(textBoxPoint, Format("达成{0}", needed));
  SetText(textProgress, Format("{0}/{1}", points.CurIntegral, needed));
  RewardParts::ShowShare(progressBar, points.CurIntegral, needed);
  Widgets::SetActive(effectBoxReward, isReady);
  Widgets::SetActive(boxOpen, isTaken);
  Widgets::SetActive(btnBox, !isTaken);
  // Done before the return below, so that a box which is no longer ready also loses its click.
  wired_.Release();
  if (!isReady) return;
  // Copies the index, since the local is gone by the time of the click.
  wired_.OnClick(btnBox, [box] {
    EventManager::QueueEvent(NetworkEvent::With<&NetworkEvent::missionType, &NetworkEvent::intParam1>(
        NetworkEventType::GetMissionIntegral, MISSION_TYPE::MAIN, static_cast<int>(box)));
  });
}

void TaskTabMain::RefreshTaskBoardList() {
  std::vector<Shared<Mission>> tasks = TasksOf(OrEmpty(State().MainMissions));
  // The test looks up neighbours in the record, not in this list, so removing tasks here does not
  // change its answers.
  std::erase_if(tasks, [](const Shared<Mission>& task) { return !IsPresentStep(*task); });
  ShowBoards(std::move(tasks));
}

DESCRIBE(TaskTab) {
  using T = TaskTab;
  type.Inherits<Component>()
      .Fields<&T::taskList, &T::taskItemPrefab, &T::completedItemPrefab, &T::emptyNote, &T::textTotalPoint,
              &T::progressBar, &T::scrollRect, &T::itemDetail>()
      .Methods<&T::Refresh, &T::ResetScroll>();
}

DESCRIBE(TaskTabTimed) {
  type.Inherits<TaskTab>().Fields<&TaskTabTimed::boxPoints, &TaskTabTimed::textCountDownTime>();
}

DESCRIBE(TaskTabDay) { type.Inherits<TaskTabTimed>(); }

DESCRIBE(TaskTabWeek) { type.Inherits<TaskTabTimed>().Fields<&TaskTabWeek::textDay>(); }

DESCRIBE(TaskTabMain) {
  using T = TaskTabMain;
  type.Inherits<TaskTab>()
      .Fields<&T::btnBox, &T::textBoxPoint, &T::textProgress, &T::effectBoxReward, &T::boxOpen>()
      .Methods<&T::RefreshUpArea, &T::RefreshTaskBoardList>();
}
