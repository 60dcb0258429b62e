#pragma once
// Weapons, skills and power.
#include "framework/core/events/Payloads.h"

struct FireBeginEvent : GameEvent {
  DESCRIBED(FireBeginEvent)
};

struct FireShutEvent : GameEvent {
  DESCRIBED(FireShutEvent)
};

// One firing of a weapon system ended.
struct FireOnceOverEvent : GameEvent {
  engine::Ref<FireBase> Shooter;
  int SourceId = 0;
  ::AttackType AttackType{};

  FireOnceOverEvent() = default;
  FireOnceOverEvent(engine::Ref<FireBase> shooter, int sourceId, ::AttackType attackType)
      : Shooter(shooter), SourceId(sourceId), AttackType(attackType) {}

  DESCRIBED(FireOnceOverEvent)
};

// This object's ray stopped firing.
struct EmissionShutEvent : GameEvent {
  engine::Ref<engine::SceneObject> tar;

  EmissionShutEvent() = default;
  explicit EmissionShutEvent(engine::Ref<engine::SceneObject> tar) : tar(tar) {}

  DESCRIBED(EmissionShutEvent)
};

// The flamethrower asks the detectors to report what they hold.
struct TriggerDetectEvent : GameEvent {
  DESCRIBED(TriggerDetectEvent)
};

struct TriggerDetectFinshEvent : GameEvent {
  std::vector<engine::Ref<engine::SceneObject>> _DetectedObj;
  engine::Ref<FireBase> _FireBase;

  TriggerDetectFinshEvent() = default;
  TriggerDetectFinshEvent(engine::Ref<FireBase> fireBase, std::vector<engine::Ref<engine::SceneObject>> detectedObj)
      : _DetectedObj(std::move(detectedObj)), _FireBase(fireBase) {}

  DESCRIBED(TriggerDetectFinshEvent)
};

struct PlayerAttackRangeChangeEvent : GameEvent {
  DESCRIBED(PlayerAttackRangeChangeEvent)
};

struct PlayerAttackLockEvent : GameEvent {
  engine::Ref<engine::SceneObject> AttackTarget;

  PlayerAttackLockEvent() = default;
  explicit PlayerAttackLockEvent(engine::Ref<engine::SceneObject> attackTarget) : AttackTarget(attackTarget) {}

  DESCRIBED(PlayerAttackLockEvent)
};

// The player's normal attack hit a monster that is immune to it.
struct NormalAttackInvalidEvent : GameEvent {
  DESCRIBED(NormalAttackInvalidEvent)
};

// A power attack hit a monster.
struct OnPowerAttack : GameEvent {
  DESCRIBED(OnPowerAttack)
};

struct ActiveSkillReadyEvent : GameEvent {
  DESCRIBED(ActiveSkillReadyEvent)
};

struct ActiveSkillReleasedEvent : GameEvent {
  float spDown = 0;

  ActiveSkillReleasedEvent() = default;
  explicit ActiveSkillReleasedEvent(float spDown) : spDown(spDown) {}

  DESCRIBED(ActiveSkillReleasedEvent)
};

struct GetEnergyBlockEvent : GameEvent {
  float spAdd = 0;

  GetEnergyBlockEvent() = default;
  explicit GetEnergyBlockEvent(float spAdd) : spAdd(spAdd) {}

  DESCRIBED(GetEnergyBlockEvent)
};

struct PlayerPowerFilledEvent : GameEvent {
  DESCRIBED(PlayerPowerFilledEvent)
};

// Fill the power gauge.
struct SetPlayerPowerFillEvent : GameEvent {
  DESCRIBED(SetPlayerPowerFillEvent)
};

// A skill found no target; bExist says that inactive enemies remain in the room.
struct BattleFindActiveEnemyEvent : GameEvent {
  SkillType skillType{};
  bool bExist = false;

  BattleFindActiveEnemyEvent() = default;
  BattleFindActiveEnemyEvent(bool bExist, SkillType skillType) : skillType(skillType), bExist(bExist) {}

  DESCRIBED(BattleFindActiveEnemyEvent)
};

struct UpdateAttackPropEvent : GameEvent {
  DESCRIBED(UpdateAttackPropEvent)
};
