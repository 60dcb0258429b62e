#pragma once
#include "battle/core/HitContract.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

class Actor;
class Bullet;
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
  engine::Optional<engine::Bounds> bounds;        // the collider's, when this woke
  engine::Ray BulletRay;                          // the last probe for a wall
  std::vector<engine::RaycastHit> BulletRayHits;  // its buffer, which begins with what it met

  // None on an object that only a script moves.
  engine::Ref<Bullet> GetBullet();
  bool Ignores(ObjectType kind) const;
  // Seconds for which it still passes raised ground.
  float bulletProtect() const;
  void SetBulletProtect(float seconds);
  bool isReflexed() const { return ReflexCount > 0; }
  // How far ahead a wall counts as reached.
  float ReflexRadius();
  // The mark goes with the flight, or after `seconds` when they are positive.
  void ShowWarning(engine::Ref<engine::SceneObject> effect, float seconds);

  // Once a fixed step: reflects it at a wall ahead, and lands it.
  void CheckFixUpdate();
  void PlayHitEffect(engine::Vector3 hitPos);
  // Sends a new bullet on to the next enemy, when it may and there is one.
  bool CheckEject(engine::Ref<engine::Collider> other);
  engine::Ref<Trap> AddTrap(engine::Vector3 hitPos);
  // The landing.
  void ParabolaRecycle();
  // Parks the bullet; nothing when it is parked.
  void Recycle();
  // Makes it fly and touch again, after it lay waiting for its explosion or for its trail's end.
  void Revive();

  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class BulletHitManager;

  // Contacts and the flight's end: BulletHit.cpp.
  bool TurnsBackAt(ObjectType kind);
  bool Passes(engine::Collider& other, ObjectType kind) const;
  bool IsTooHigh() const;
  void Strike(engine::Collider& other, ObjectType kind);
  void Consume(engine::Ref<engine::Collider> other, ObjectType kind);
  void Linger();
  void ProbeWall();
  void SetHalted(bool halted);
  void RecycleWarning();
  void Park();
  void ForgetFlight();

  // What a hit sets off: BulletHitImpact.cpp.
  void Shake(engine::SceneObject& obstacle) const;
  void Explode(engine::Vector3 point, engine::Ref<Actor> struck);
  bool Blast(engine::Ref<Actor> actor, engine::Vector3 center);
  engine::Vector3 LightFuse();
  engine::Routine ExplodeLater(engine::Ref<engine::Collider> other, ObjectType kind);
  engine::Routine LandLater();
  void FireChild(engine::Vector3 point, engine::Vector3 direction);
  AttackType GetAttackType();

  engine::Ref<Bullet> bullet_;
  engine::Ref<engine::SceneObject> hiddenBody_;  // of a missile that has hit
  float protectedUntil_ = 0;
  bool isHalted_ = false;
  size_t placeInManager_ = 0;

  DESCRIBED(BulletHit)
};
