/*
 * Tree nodes that run a scripted skill. The conditions choose the branch by the skill's name, the
 * start and end tasks put the mecha into the Skill state and back to Idle, and between them
 * SkillAction passes the skill and step names to Lua.
 */
#include "battle/ai/player/SkillTasks.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "scripting/lua/CallLuaSystem.h"

using namespace engine;
using GameHelper::Player;

TaskStatus IsPlayerOnSkill::OnTick() { return SucceedIf(!CurSkillName->empty() && Player()); }

void PlayerSkillStartAction::Begin() {
  if (!Player()) return;
  Player()->FireShut();
  EventManager::QueueEvent(PlayerChangeBehaviorEvent(PlayerBehaviorState::Skill));
}

// The name has to be cleared here, since IsPlayerOnSkill holds for as long as there is one.
void PlayerSkillEndAction::Begin() {
  if (!Player()) return;
  Player()->SetTreeSkill("");
  EventManager::QueueEvent(PlayerChangeBehaviorEvent(PlayerBehaviorState::Idle));
}

void SkillAction::Begin() {
  if (SkillName->empty() || ActionName.empty()) return;
  CallLuaSystem::Instance().CallFunctionWithStringString("SkillAction", *SkillName, ActionName);
}

// Without an UpdateActionName it succeeds on its first tick, so a task with just an ActionName is
// a single call. With one, the script's status decides how long the task runs.
TaskStatus SkillAction::Step() {
  if (SkillName->empty() || UpdateActionName.empty()) return TaskStatus::Success;
  return CallLuaSystem::Instance()
      .CallFunctionWithStringString_TaskStatus("SkillUpdateAction", *SkillName, UpdateActionName)
      .value_or(TaskStatus::Failure);
}

DESCRIBE(IsPlayerOnSkill) { type.Inherits<ActorCondition>().Fields<&IsPlayerOnSkill::CurSkillName>(); }
DESCRIBE(IsSkillWithName) {
  type.Inherits<ActorCondition>().Fields<&IsSkillWithName::CurSkillName, &IsSkillWithName::SkillName>();
}
DESCRIBE(PlayerSkillStartAction) { type.Inherits<ActorTask>(); }
DESCRIBE(PlayerSkillEndAction) { type.Inherits<ActorTask>(); }
DESCRIBE(SkillAction) {
  using T = SkillAction;
  type.Inherits<ActorTask>().Fields<&T::ActionName, &T::UpdateActionName, &T::SkillName>();
}
