#pragma once
#include "battle/core/IDamage.h"
#include "battle/weapons/Trajectory.h"
#include "engine/base/types/BindableEvent.h"
#include "framework/game/effects/Product.h"

namespace engine {
class RigidBody;
}

class Actor;
class FireBase;
class ShooterSystem;

// A bullet's flight, and the damage that it carries; what a contact does is its BulletHit's. The emitter fills the
// fields and calls Init. Whatever must happen later in a flight is a routine of the bullet's own: parking the object
// stops it, so nothing reaches the next flight.
class Bullet : public Product, public IDamage {
 public:
  engine::Ref<engine::SceneObject> Target;  // what it homes on
  TargetAimWay AimWay{};
  float Velocity = 0, MinVelocity = 0, MaxVelocity = 0, Acceleration = 0;
  float Palstance = 0, APalstance = 0;  // the turn rate in degrees a second, and its change
  float LifeTime = 0;
  float bulletRange = -1;  // the way that is left; -1 is without end
  float SizeDegradation = 0;
  engine::Vector3 resetSize{1, 1, 1};  // its scale in the pool

  int Damage = 0;
  float CritRate = 0;
  ::AttackType AttackType{};
  std::string DmgName;

  // Fired when the bullet comes that near its target point.
  engine::Ref<ShooterSystem> SplitShooter;
  float SplitDistanceToTargetPos = 0;
  float SplitHight = 0;

  engine::BindableEvent<float> SpeedEvent;  // every frame

  engine::Ref<FireBase> Shooter;
  std::string Label;  // another for every shot
  int ReflexIndex = 0, EjectIndex = 0, DampingIndex = 0;
  float timer = 0;  // seconds since Init

  using Product::Init;
  // Starts a flight. Only a lobbed bullet has use for the upward speed.
  virtual void Init(float vyo);
  // Ends the flight after LifeTime.
  void AutoRecycle(engine::Vector3 size);
  // From now on LifeTime counts only the time that it flies.
  void StopLifeTime() { life_.Stop(); }
  // Ends the flight now; nothing when it has ended.
  void Recycle();

  // On the floor. Setting it counts only while there is no target.
  engine::Vector3 TargetPos() const;
  void SetTargetPos(engine::Vector3 position);
  // The damage before reflections and ricochets damp it.
  int BaseDamage();
  void SetBaseDamage(int damage) { baseDamage_ = damage; }
  void ResetDamage();
  // The first enemy within half its turn rate of its nose.
  engine::Ref<Actor> CheckSectorEnemy() const;
  void CheckSplitShooterShouldTrigger();
  // Its body, if it has one, without drag.
  engine::Ref<engine::RigidBody> Rigidbody() const;

  bool IsBullet() const override { return true; }
  int GetSourceId() const override { return creatorID; }
  int GetHitDamage() const override { return Damage; }
  void SetHitDamage(int damage) override { Damage = damage; }
  float GetCritRate() const override { return CritRate; }
  std::string GetDmgName() const override { return DmgName; }
  void SetDmgName(std::string name) override { DmgName = std::move(name); }
  ::AttackType GetAttackType() const override { return AttackType; }

 protected:
  void OnFrame() override;
  // One frame's way. False when the flight has ended.
  bool Fly();
  // Recycles it, once for each Init.
  void Expire();
  bool IsBeyondRoom() const;
  void LeaveRoom();
  void TurnTowards(engine::Vector3 way, float degreesASecond, float dt);

 private:
  engine::Routine Live();
  void Home(float dt);
  void Accelerate(float dt);
  void UseRange(float way);
  void Shrink(float dt);

  engine::RoutineHandle life_;
  bool isLaunched_ = false, hasSplit_ = false;
  float roomMargin_ = 0;
  engine::Vector3 targetPos_;
  int baseDamage_ = 0;

  DESCRIBED(Bullet)
};
