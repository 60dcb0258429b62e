#pragma once
// The branch of a skill that is written in Lua. PlayerActor::SetTreeSkill names it and restarts the tree.
#include "battle/ai/ActorTask.h"

class IsPlayerOnSkill : public ActorCondition {
 public:
  engine::SharedString CurSkillName;

 protected:
  engine::TaskStatus OnTick() override;

  DESCRIBED(IsPlayerOnSkill)
};

class IsSkillWithName : public ActorCondition {
 public:
  engine::SharedString CurSkillName;
  std::string SkillName;

 protected:
  engine::TaskStatus OnTick() override { return SucceedIf(!SkillName.empty() && *CurSkillName == SkillName); }

  DESCRIBED(IsSkillWithName)
};

// Shuts the weapons, and takes the mecha out of the player's hands.
class PlayerSkillStartAction : public ActorTask {
 protected:
  void Begin() override;

  DESCRIBED(PlayerSkillStartAction)
};

// Forgets the skill's name, which restarts the tree.
class PlayerSkillEndAction : public ActorTask {
 protected:
  void Begin() override;

  DESCRIBED(PlayerSkillEndAction)
};

// Calls "SkillAction" of "main.lua" at its start, and "SkillUpdateAction" for each tick's result; a step without a name
// is skipped. It fails when the script gives no result.
class SkillAction : public ActorTask {
 public:
  std::string ActionName, UpdateActionName;
  engine::SharedString SkillName;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

  DESCRIBED(SkillAction)
};
