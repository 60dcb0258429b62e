/*
 * Turns reward texts into rows of cells and gives each reward box one of three looks. The task and
 * sign-in boxes compare progress with their own threshold and then choose closed, taken or ready.
 * Each choice goes through Wear, which drops the old click before a new one is wired. A closed box
 * answers a click with a notice of its contents, a ready one with a request on the event queue.
 */
#include "ui/screens/tasks/RewardBoxes.h"

#include "data/design/DataManager.h"
#include "data/design/items/LocalDropItemData.h"
#include "data/design/progress/TaskTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/effects/EffectOperations.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/RewardItemInfo.h"

using namespace engine;
using namespace Internet::Data;

std::vector<Ref<RewardItemInfo>> RewardParts::FillCells(const Ref<Transform>& list, const std::string& reward) {
  std::vector<LocalDropItemData> entries = GameDataHelper::GetLocalDropItemFromString(reward);
  // Drops entries with neither armor nor item, so that the row code below can read the item
  // whenever there is no armor.
  std::erase_if(entries, [](const LocalDropItemData& entry) { return !entry.armor && !entry.item; });
  std::vector<Ref<RewardItemInfo>> cells;
  Widgets::FillRows<RewardItemInfo>(list, entries, [&](RewardItemInfo& cell, const LocalDropItemData& entry) {
    entry.armor ? cell.SetArmor(entry.armor, false) : cell.SetItem(*entry.item, entry.num, false, false);
    cells.push_back(cell);
  });
  return cells;
}

void RewardParts::ShowShare(const Ref<Slider>& bar, int reached, int goal) {
  // The casts keep the fraction: 30 of 120 gives 0.25, where whole numbers would give 0.
  if (Widgets::IsSet(bar)) bar->SetValue(goal > 0 ? static_cast<float>(reached) / static_cast<float>(goal) : 0);
}

void TaskPointDropNotice::UpdateData(const std::string& strReward, int offsetDirection) {
  const int count = static_cast<int>(RewardParts::FillCells(list, strReward).size());
  // A single cell already lies under the box, and an empty list has nothing to move.
  if (count < 2) return;
  // Half the width of the extra cells. Three cells of width 100 move the list by 100 to the right
  // for +1 and by 100 to the left for -1. The shift is added to the present position, so it suits
  // a fresh copy of the notice, which ShowClosed makes for each click.
  const float shift = itemWidth * static_cast<float>((count - 1) * offsetDirection) * 0.5f;
  list->SetLocalPosition(list->LocalPosition() + Vector3{shift, 0, 0});
}

void RewardBox::PlayOpenEffect() {
  ShowTaken();
  ExtensionMethods::StartAllEffect(effectOpen);
}

void RewardBox::ShowClosed(Object noticePrefab, Object node, std::string reward, int direction) {
  Wear(boxDisable);
  // The handler runs long after this call has returned, so it keeps its own copies of the prefab,
  // the node, the text and the direction.
  wired_.OnClick(button, [=] {
    const Object notice = Instantiate(noticePrefab, node->GetTransform());
    notice->GetComponent<TaskPointDropNotice>()->UpdateData(reward, direction);
    ExtensionMethods::OpenObjClickedClose(node, nullptr, [notice] { notice->Destroy(); });
  });
}

void RewardBox::ShowReady(NetworkEvent request) {
  // Has to come before OnClick, because Wear releases the handlers wired so far.
  Wear(boxEnable);
  request.goParam1 = Owner();
  wired_.OnClick(button, [request] { EventManager::QueueEvent(request); });
}

void RewardBox::Wear(const Object& look) {
  wired_.Release();
  // The looks are compared by address, so the argument must be one of the three members itself. A
  // copy would match none of them, and all three would be hidden.
  for (const Object* each : {&boxDisable, &boxEnable, &boxOpen}) Widgets::SetActive(*each, each == &look);
}

void TaskBoxPoint::UpdateData(MISSION_TYPE missionType, int rewardIdx, int point, int curPoint, bool bRewarded) {
  const bool isMain = missionType == MISSION_TYPE::MAIN;
  Widgets::SetText(textPoint, Format(isMain ? "达成{0}" : "{0}", point));
  // Points are checked before the taken flag, so a box short of its points shows as closed
  // whatever the flag says.
  if (curPoint < point) {
    const auto& rewards = *Vantrel::Data::LocalData().taskPointRewardConfig;
    // Main boxes open their notice to the left. Of the others, those with index 0 to 2 open to the
    // right and those from 3 on to the left.
    ShowClosed(taskDropNoticePrefab, taskDropNoticeNode,
               rewards.GetRewardItemsString(static_cast<int>(missionType), point), isMain || rewardIdx > 2 ? -1 : 1);
  } else if (bRewarded) {
    ShowTaken();
  } else {
    // The request names the box by its index, not by its points.
    ShowReady(NetworkEvent::With<&NetworkEvent::missionType, &NetworkEvent::intParam1>(
        NetworkEventType::GetMissionIntegral, missionType, rewardIdx));
  }
}

void SignRewardBox::UpdateData(const Vantrel::Data::Model::SignRewardData& rewardData, int rewardIdx) {
  const SignState& state = OrEmpty(RecordView::Current()->SignState);
  Widgets::SetText(textBottom, Format("{0}天", rewardData.day));
  // With a day count of 5 the box for day 7 stays closed; from 7 on, the stage rewards tell
  // whether it is taken or ready.
  if (state.DayCount < rewardData.day) {
    // The first two boxes open to the right, the later ones to the left.
    ShowClosed(dropItemNoticePrefab, dropItempNoticeNode, rewardData.DaysReward, rewardIdx < 2 ? 1 : -1);
  } else if (OrEmpty(state.StageRewardState).ValueOr(rewardData.day)) {
    ShowTaken();
  } else {
    // Unlike the task boxes, this one is named in the request by its day, not by its index.
    ShowReady(NetworkEvent::With<&NetworkEvent::intParam1>(NetworkEventType::GetSignBoxReward, rewardData.day));
  }
}

DESCRIBE(TaskPointDropNotice) {
  using T = TaskPointDropNotice;
  type.Inherits<Component>().Fields<&T::list, &T::itemWidth>().Methods<&T::UpdateData>();
}

DESCRIBE(RewardBox) {
  using T = RewardBox;
  type.Inherits<Component>()
      .Fields<&T::boxDisable, &T::boxEnable, &T::boxOpen, &T::button, &T::effectOpen>()
      .Methods<&T::PlayOpenEffect>();
}

DESCRIBE(TaskBoxPoint) {
  using T = TaskBoxPoint;
  type.Inherits<RewardBox>()
      .Fields<&T::textPoint, &T::taskDropNoticePrefab, &T::taskDropNoticeNode>()
      .Methods<&T::UpdateData>();
}

DESCRIBE(SignRewardBox) {
  using T = SignRewardBox;
  type.Inherits<RewardBox>()
      .Fields<&T::textBottom, &T::dropItemNoticePrefab, &T::dropItempNoticeNode>()
      .Methods<&T::UpdateData>();
}
