#pragma once
#include "battle/objects/traps/Trap.h"
#include "engine/tween/Tween.h"

// Burns whoever stands in it, and rests after each hit.
class BurningTrap : public Trap {
 public:
  float damageWait = 1;  // seconds
  bool damageable = false;

 protected:
  BurningTrap() = default;

  void OnFrame() override;
  void Burn(engine::Collider& touched, float damage, const DamageTagList& tags, const std::string& name);

 private:
  float rested_ = 0;

  DESCRIBED(BurningTrap)
};

// A fire vent in the floor. Times are in seconds.
class SpineTrap : public BurningTrap {
 public:
  float startDelay = 1;
  float cycleDuring = 1, cycleWait = 1;        // a Loop burns, then rests
  float singleDamge = 0;                       // the room's level decides it
  engine::Ref<engine::SceneObject> fire;       // sinks into the floor while it rests
  engine::Ref<engine::SceneObject> fireModle;  // the grate
  engine::Ref<engine::SceneObject> tile;

  void OnClose() override;

 protected:
  void OnWake() override;
  void OnStay(engine::Collider& other) override;

 private:
  engine::Routine Run();
  void LowerFire();
  void RaiseFire();
  void SetMaskMap(bool on);

  engine::Tween fireMove_;

  DESCRIBED(SpineTrap)
};

// A patch of fire that a shell or a dash leaves behind.
class FiringTrap : public BurningTrap {
 public:
  engine::Ref<engine::SceneObject> firePrefab;  // of radius 1
  float damage = 23.3f;
  float damageRange = 1;
  bool isDamageFromEnemy = false;  // it takes the damage that Init is given
  float lifeTime = 5;

  // It keeps its own range and lifetime.
  void Init(float givenDamage, float range, float life) override;
  void OnClose() override;

 protected:
  void OnWake() override;
  void OnStay(engine::Collider& other) override;

  DESCRIBED(FiringTrap)
};
