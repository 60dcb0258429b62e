#pragma once
// The mecha's standing, running and aiming. They change its behaviour state by an event, so a task that looks at it
// later in the same frame still sees the old one.
#include "battle/ai/ActorTask.h"
#include "battle/core/BattleEnums.h"

// Locks on to the nearest monster in range. Without one it shows the weapon's range, if the room has any.
class PlayerUpdateLookonAction : public ActorTask {
 public:
  engine::SharedBool ResultAnyTargetFinded;
  engine::SharedObject ResultAttackTarget;
  engine::SharedVector3 ResultAttackTargetPos;

 protected:
  void Begin() override;

 private:
  engine::Ref<engine::SceneObject> Candidate() const;

  DESCRIBED(PlayerUpdateLookonAction)
};

// Fails once cover hides the target while another monster stands free, unless the weapon shoots over cover.
class IsTargetWorthAiming : public ActorCondition {
 public:
  engine::SharedObject target;

 protected:
  engine::TaskStatus OnTick() override;

  DESCRIBED(IsTargetWorthAiming)
};

class PlayerAim : public ActorTask {
 public:
  engine::SharedFloat resultAtkSpeed = 1.0f;

 protected:
  void Begin() override;

  DESCRIBED(PlayerAim)
};

// Turns at the weapon's rate until it is within 3 degrees of the target.
class PlayerTurnTo : public ActorTask {
 public:
  engine::SharedObject target;
  engine::SharedObject rotationObj;  // the tree's object when it holds none

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  float turnRate_ = 0;

  DESCRIBED(PlayerTurnTo)
};

class playerIdle : public ActorTask {
 protected:
  void Begin() override;

  DESCRIBED(playerIdle)
};

// The actor itself follows the stick.
class PlayerRun : public ActorTask {
 protected:
  void Begin() override;

  DESCRIBED(PlayerRun)
};

// These two only name their branches.
class PlayerDead : public ActorTask {
  DESCRIBED(PlayerDead)
};

class PlayerOnHit : public ActorTask {
  DESCRIBED(PlayerOnHit)
};

// Holds while a collision pushes the mecha back.
class IsPlayerOnHit : public ActorCondition {
 protected:
  void OnInit() override;
  engine::TaskStatus OnTick() override { return SucceedIf(isPushed_); }

 private:
  Holdings held_;
  bool isPushed_ = false;

  DESCRIBED(IsPlayerOnHit)
};

// For a branch that lasts, to learn that something else, such as a portal, has changed the behaviour state.
class IsPlayerInState : public ActorCondition {
 public:
  PlayerBehaviorState State = PlayerBehaviorState::Idle;

 protected:
  engine::TaskStatus OnTick() override;

  DESCRIBED(IsPlayerInState)
};
