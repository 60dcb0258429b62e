#include "ui/battle/readouts/LevelProcess.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;
using BattleUtils::BattleMgr;
using Rooms = std::span<const LevelOrderResData>;

namespace {

constexpr int PageSize = 10;
constexpr float PageSeconds = 1.5f;
constexpr Vector3 BesideNode{-50, 0, 0}, BelowNode{0, -80, 0};

Vector3 Row(int row) { return {0, -LevelProcess::BAR_UNIT_HEIGHT * row, 0}; }

// Without the start entry, which is never played.
Rooms AllRooms() {
  const Shared<std::vector<LevelOrderResData>> order = ChapterSystem::Instance().curChapter()->levelOrderData;
  return order && !order->empty() ? Rooms(*order).subspan(1) : Rooms();
}

int CurrentIndex(Rooms rooms) { return std::clamp<int>(BattleMgr->CurRoundNum, 1, rooms.size()) - 1; }

Rooms PageFrom(Rooms rooms, int first) { return rooms.subspan(first, std::min<int>(PageSize, rooms.size() - first)); }

bool IsLandmark(const LevelOrderResData& room) {
  return room.levelType == LevelType::Event || room.levelType == LevelType::Boss;
}

}  // namespace

void LevelProcessBar::UpdateBar(int kind) {
  const Ref<Sprite> pictures[] = {spBarFront, spBarCurrent, spBarBehind};
  if (kind >= Ahead && kind <= Behind) Widgets::SetSprite(imageBar, pictures[kind]);
}

void LevelProcessLevel::UpdateLevel(int kind) {
  const Ref<Sprite> pictures[] = {spLevelPassed, spLevelCurrent, spLevelNormal, spLevelEvent, spLevelBoss};
  if (kind >= Passed && kind <= static_cast<int>(LevelType::Boss))
    Widgets::SetSprite(imageLevel, pictures[kind - Passed]);
}

void LevelProcessLevelNum::UpdateData(int current, int total) {
  const bool isEndless = BattleMgr->GetChapterBattleType() == ChapterBattleType::EndlessDungeon;
  Widgets::SetText(textLevelNum, isEndless ? Format("{0}", current) : Format("{0}/{1}", current, total));
}

void LevelProcess::OnStart() { held_.Listen(On<&LevelProcess::UpdateProcess>(this)); }

void LevelProcess::UpdateProcess(const EnterRoomEvent&) {
  const Rooms rooms = AllRooms();
  if (rooms.empty()) return;
  const int index = CurrentIndex(rooms), inPage = index % PageSize;
  const int row = Draw(PageFrom(rooms, index - inPage), inPage);
  AddLabel(levelNum1Prefab, Row(row) + BesideNode, rooms.size());
  shortView_ = held_.Keep(GameHelper::Wait(PageSeconds, On<&LevelProcess::UpdateProcess2>(this), shortView_));
}

void LevelProcess::UpdateProcess2() {
  const Rooms rooms = AllRooms();
  if (rooms.empty()) return;
  const Rooms ahead = PageFrom(rooms, CurrentIndex(rooms));
  const auto landmark = std::ranges::find_if(ahead, IsLandmark);
  const int row = Draw({ahead.begin(), landmark == ahead.end() ? landmark : landmark + 1}, 0);
  AddLabel(levelNum2Prefab, Row(row) + BelowNode, rooms.size());
}

int LevelProcess::Draw(Rooms rooms, int current) {
  ExtensionMethods::DestroyChildren(GetTransform(), 0);
  const int last = std::ssize(rooms) - 1, currentRow = last - current;
  if (currentRow >= 2) AddBar(LevelProcessBar::Ahead, 0, currentRow - 1);
  if (currentRow >= 1) AddBar(LevelProcessBar::Current, currentRow - 1, 1);
  if (current >= 1) AddBar(LevelProcessBar::Behind, currentRow, current);
  for (int row = 0; row <= last; ++row) {
    const Ref<LevelProcessLevel> node = Instantiate(levelPrefab, Ref<Transform>(GetTransform()));
    node->GetTransform().SetLocalPosition(Row(row));
    node->UpdateLevel(row < currentRow    ? static_cast<int>(rooms[last - row].levelType)
                      : row == currentRow ? LevelProcessLevel::Current
                                          : LevelProcessLevel::Passed);
  }
  return currentRow;
}

void LevelProcess::AddBar(int kind, int row, int length) {
  const Ref<LevelProcessBar> bar = Instantiate(barPrefab, Ref<Transform>(GetTransform()));
  bar->GetTransform().SetLocalPosition(Row(row));
  bar->GetTransform().SetLocalScale({1, static_cast<float>(length), 1});
  bar->UpdateBar(kind);
}

void LevelProcess::AddLabel(Ref<LevelProcessLevelNum> model, Vector3 position, int total) {
  const Ref<LevelProcessLevelNum> label = Instantiate(model, Ref<Transform>(GetTransform()));
  label->GetTransform().SetLocalPosition(position);
  label->UpdateData(BattleMgr->CurRoundNum, total);
}

DESCRIBE(LevelProcessBar) {
  using T = LevelProcessBar;
  type.Inherits<Component>()
      .Fields<&T::imageBar, &T::spBarFront, &T::spBarCurrent, &T::spBarBehind>()
      .Methods<&T::UpdateBar>();
}

DESCRIBE(LevelProcessLevel) {
  using T = LevelProcessLevel;
  type.Inherits<Component>()
      .Fields<&T::imageLevel, &T::spLevelNormal, &T::spLevelBoss, &T::spLevelEvent, &T::spLevelCurrent,
              &T::spLevelPassed>()
      .Methods<&T::UpdateLevel>();
}

DESCRIBE(LevelProcessLevelNum) {
  type.Inherits<Component>().Fields<&LevelProcessLevelNum::textLevelNum>().Methods<&LevelProcessLevelNum::UpdateData>();
}

DESCRIBE(LevelProcess) {
  using T = LevelProcess;
  type.Inherits<Component>()
      .Fields<&T::barPrefab, &T::levelPrefab, &T::levelNum1Prefab, &T::levelNum2Prefab>()
      .Methods<&T::UpdateProcess, &T::UpdateProcess2>();
}
