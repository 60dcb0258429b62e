#pragma once
// Tasks that change a monster's state in the fight. What they set stays until the tree undoes it.
#include "battle/actors/AIActor.h"
#include "battle/ai/ActorTask.h"

struct HpShieldChangeEvent;

// Shields the monster, and heals it once a second while the shield holds. It lasts its time even when the shield
// breaks.
class AIIntoDefenseState : public ActorTask {
 public:
  engine::SharedFloat Time = 6.0f;
  // Both are shares of its full HP.
  engine::SharedFloat HpShieldAddFactor = 0.8f;
  engine::SharedFloat PerSecondHpAddFactor = 0.05f;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;
  void End() override;

 private:
  void OnShieldChanged(const HpShieldChangeEvent& event);
  engine::Ref<engine::SceneObject> Show(engine::Ref<engine::SceneObject> effect, float seconds) const;

  float shieldLeft_ = 0;
  float sinceHealing_ = 0;
  int shieldId_ = 0;
  std::vector<std::pair<engine::Ref<engine::SceneObject>, engine::Vector3>> looks_;  // with their sizes

  DESCRIBED(AIIntoDefenseState)
};

// Waits until the monster has rested since its last attack, then makes it unshakable.
class AIAttackStartAction : public ActorTask {
 protected:
  engine::TaskStatus Step() override;

  DESCRIBED(AIAttackStartAction)
};

class AIAttackEndAction : public ActorTask {
 protected:
  void Begin() override;

  DESCRIBED(AIAttackEndAction)
};

// Sets the state that the monster returns to after an attack.
class ChangeAiState : public ActorTask {
 public:
  ActorState State = ActorState::Normal;

 protected:
  void Begin() override;

  DESCRIBED(ChangeAiState)
};

// Ends a dying action, and runs until the monster is removed.
class SetAIDead : public ActorTask {
 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

  DESCRIBED(SetAIDead)
};

// The monster kills itself.
class BloomSlef : public ActorTask {
 protected:
  void Begin() override;

  DESCRIBED(BloomSlef)
};

// Kills the monsters, and breaks the obstacles, of a list.
class ImmediatelyDie : public ActorTask {
 public:
  engine::SharedObjectList Targets;  // "目标集合"

 protected:
  void Begin() override;

  DESCRIBED(ImmediatelyDie)
};

// Adds or removes one layer of immunity to every hit.
class Invincible : public ActorTask {
 public:
  engine::SharedBool IsOn;  // "无敌"

 protected:
  void Begin() override;

  DESCRIBED(Invincible)
};

class FrontInvincible : public ActorTask {
 public:
  engine::SharedBool IsOn;  // "举盾"

 protected:
  void Begin() override;

  DESCRIBED(FrontInvincible)
};

class SetAIDamageDown : public ActorTask {
 public:
  engine::SharedFloat percent = 90.0f;

 protected:
  void Begin() override;

  DESCRIBED(SetAIDamageDown)
};

// Lets the monster pass through the room's obstacles, or no longer.
class SetPierce : public ActorTask {
 public:
  bool IsOn = false;  // "设置穿透状态"

 protected:
  void Begin() override;

  DESCRIBED(SetPierce)
};

// Clears the flag of IsEnemyOnHit.
class HitRecover : public ActorTask {
 public:
  engine::SharedBool bOnHit;

 protected:
  void Begin() override { bOnHit.Set(false); }

  DESCRIBED(HitRecover)
};
