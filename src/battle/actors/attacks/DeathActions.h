#pragma once
// What a monster does as it dies. Each sits on the monster's own object, and does nothing elsewhere.
#include "battle/core/HitContract.h"
#include "battle/flow/queries/Minions.h"
#include "engine/scene/Component.h"

class Actor;

// It explodes, with its attack as the damage to the player and to what can be broken.
class BloomComponent : public engine::Component, public IDead {
 public:
  DamageTagList DamageTags;
  float bloomRange = 0;
  engine::Ref<engine::SceneObject> prefab;  // the effect; without one, the common one

  void OnDead() override;

  DESCRIBED(BloomComponent)
};

// It fires once more; an emitter does so at the player.
class DeadBulletComponent : public engine::Component, public IDead {
 public:
  engine::Ref<engine::SceneObject> FirePos;  // its weapon system is at or below this

  void OnDead() override;

  DESCRIBED(DeadBulletComponent)
};

DESCRIBED_ENUM(CallCenterType, SelfPos, PlayerPos, MapCenterPos);

// At the height of `self`, the caller's place.
engine::Vector3 CallCenterOf(CallCenterType type, engine::Vector3 self);

// It calls minions around a centre.
class CallMinionComponent : public engine::Component, public IDead {
 public:
  std::vector<int> monsterIdList;
  CallCenterType callCenter = CallCenterType::SelfPos;
  float callRadius = 5;
  float atkFactor = 0.5f, hpFactor = 0.5f;
  float height = 2, time = 1;  // of their arrival; only when one is 0 do they count as its summons
  int maxSummonedCount = 5;
  ReachMaxSummonedCountAction maxSummonedCountAction = ReachMaxSummonedCountAction::GiveUpSummoned;
  engine::Ref<Actor> aiActor;  // found at its death

  void OnDead() override;

  // At the height of `aiPos`.
  engine::Vector3 GetCallCenterPos(engine::Vector3 aiPos) const;
  // One try at one minion; false when the point that it drew is not free.
  bool RandomCall(engine::Vector3 center, float range, int monsterId);
  void CreatOneSummoned(engine::Ref<engine::SceneObject> ins, engine::Vector3 targetPos);

  DESCRIBED(CallMinionComponent)
};

// It drops a summon, which hops on the spot.
class CallSummoedComponent : public engine::Component, public IDead {
 public:
  engine::Ref<engine::SceneObject> TargetSummonedPrefab;
  int callCount = 1;  // any other count drops none
  float height = 2;
  float Time = 1;

  void OnDead() override;

  DESCRIBED(CallSummoedComponent)
};
