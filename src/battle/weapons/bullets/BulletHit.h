#pragma once
#include "battle/core/HitContract.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

class Actor;
class Trap;

// What consumes a bullet. Normal: what it hits. Pass: only a wall. Static and PassAll: nothing. A Missile lingers for
// its trail, a Fall hits only near the floor, and a Back returns from the first wall.
DESCRIBED_ENUM(BulletType, Normal, Static, Pass, Missile, Fall, Back, PassAll);
DESCRIBED_ENUM(DamageType, Normal, Range);

// What a bullet does when it touches something or reaches the floor.
class BulletHit : public engine::Component, public IRepelForce {
 public:
  ::BulletType BulletType = ::BulletType::Normal;
  std::vector<ObjectType> IgnoreTypes;  // its own side, at least
  engine::Ref<engine::SceneObject> HitEffect;
  std::string HitAudio;  // the name of an SENode
  float size = 1;        // of the hit effect
  bool isLifeOverAutoPlayHitEffect = false;
  float DelayExplodeTime = 0;
  engine::Ref<engine::SceneObject> DelayExplodePrefab;
  engine::Ref<engine::SceneObject> trap;  // left where it hits
  engine::BindableEvent<engine::Ref<engine::SceneObject>> ColliderEvent;
  engine::BindableEvent<engine::Ref<Actor>> NegativeAction;  // for every actor that it hits

  // The emitter sets these for each flight.
  int SourceId = 0;
  DamageTagList damageTags;
  float DamageRange = 0;  // of the explosion
  float RepelForce = 0;
  int ThroughCount = 0, ReflexCount = 0, EjectCount = 0, SpatterCount = 0;
  float EjectRange = 0, EjectDamageDownFactor = 0;
  bool bOnlyGroundDamage = false;  // it hits nothing on its way, and explodes on the floor
  engine::Ref<engine::SceneObject> WarnEffect;
  engine::Ref<engine::SceneObject> HitShooter;  // fired where it hits
  float SplitHight = 0, HitShooterOffse = 0;
  std::vector<engine::Ref<engine::SceneObject>> IgnoreObjs;
  ::DamageType DamageType = ::DamageType::Normal;

  // Once a fixed step: reflects it at a wall ahead, and lands it.
  void CheckFixUpdate();
  void PlayHitEffect(engine::Vector3 hitPos);
  // Sends a new bullet on to the next enemy, when it may and there is one.
  bool CheckEject(engine::Ref<engine::Collider> other);
  engine::Ref<Trap> AddTrap(engine::Vector3 hitPos);
  // The landing.
  void ParabolaRecycle();
  // Parks the bullet.
  void Recycle();

  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }
  void OnTriggerEnter(engine::Collider& other) override;

  DESCRIBED(BulletHit)
};
