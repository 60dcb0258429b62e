#include "tools/panels/UIGMEnemy.h"

#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTBattleMapMgr.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

namespace {

using Typed = GMRows::Typed;

int NextRoom() { return BattleUtils::BattleMgr->CurRoundNum + 1; }

// Both rows change the copy that was read when the page was built, and store it for the room that is next by then.
void AddStrengthRows(GMRows& rows) {
  const auto room = Share(ChapterSystem::Instance().GetCurrentChapterLevelOrderData(NextRoom()));
  const auto add = [&](const char* pattern, int LevelOrderResData::*percent) {
    rows.Entry(Format(pattern, *room.*percent), [=](Typed typed) {
      *room.*percent = Parse<int>(typed);
      ChapterSystem::Instance().SetCurrentChapterLevelOrderData(NextRoom(), *room);
      return Format(pattern, *room.*percent);
    });
  };
  add("下一个房间敌方血量比例：{0}", &LevelOrderResData::monsterHpPercent);
  add("下一个房间敌方攻击比例：{0}", &LevelOrderResData::monsterAtkPercent);
}

void Spawn(UIGMBoxUnit& row) {
  const auto number = [](Ref<TextInput> input) { return Parse<float>(input->GetText()); };
  const Ref<Actor> monster = BattleUtils::ActorMgr->CallEnemyOne(
      Parse<int>(row.Input_Enemyid->GetText()), {number(row.Input_Pos_X), 0, number(row.Input_Pos_Z)},
      number(row.Input_Pos_HP), number(row.Input_Pos_ATK), false, true);
  if (monster) monster->Owner().SetActive(true);
}

// Each acts once, when the next map is built.
void AddJumpRows(GMRows& rows) {
  static constexpr const char* Jump = "跳关至(请在清场后再进行操作)：{0}";
  static constexpr const char* Choose = "设置下一关(请在清场后再进行操作)：{0}";
  rows.Entry(Format(Jump, ""),
             [](Typed typed) { return Format(Jump, BattleUtils::BattleMgr->GM_TargetIdx = Parse<int>(typed)); });
  rows.Entry(Format(Choose, ""),
             [](Typed typed) { return Format(Choose, BattleUtils::MapMgr->customRoomId = Parse<int>(typed)); });
}

void AddStickRows(GMRows& rows) {
  const auto add = [&](const char* pattern, float FloatingJoystick::*tuning) {
    rows.Number(
        pattern, [tuning] { return *GameHelper::Player()->Joystick.*tuning; },
        [tuning](Typed typed) { *GameHelper::Player()->Joystick.*tuning = Parse<float>(typed); });
  };
  add("手柄死区：{0}", &FloatingJoystick::DeadZone);
  add("手柄可活动范围：{0}", &FloatingJoystick::HandleRange);
  add("手柄滑动最小距离：{0}", &FloatingJoystick::RollJoyDistance);
  add("手柄滑动灵敏度：{0}", &FloatingJoystick::RollSensitivity);
}

}  // namespace

void UIGMEnemy::Refresh() {
  if (!GameHelper::Player()) return;
  Owner().SetActive(true);
  GMRows rows(Root_Enemy, prefab_NumberBox, prefab_ToggleBox);
  AddStrengthRows(rows);
  rows.Form(prefab_creatEnemyBox, Spawn);
  AddJumpRows(rows);
  AddStickRows(rows);
}

DESCRIBE(UIGMEnemy) {
  using T = UIGMEnemy;
  type.Inherits<Component>()
      .Fields<&T::Root_Enemy, &T::prefab_NumberBox, &T::prefab_ToggleBox, &T::prefab_creatEnemyBox, &T::Btn_Close>()
      .Methods<&T::Refresh, &T::InitListener>();
}
