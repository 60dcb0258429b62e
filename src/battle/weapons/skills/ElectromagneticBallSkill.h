#pragma once
#include "battle/weapons/skills/Skills.h"
#include "framework/core/Holder.h"
#include "framework/game/effects/Product.h"

class Actor;
class ElectromagneticBall;
class FireBase;
struct AIActorDeadEvent;
struct BulletHitEnemyEvent;

// Fires one slow bullet. Around the monster that it hits, balls circle for a while.
class ElectromagneticBallSkill : public Holder<PowerSkill> {
 public:
  engine::Ref<engine::SceneObject> specialBulletPrefab, electromagneticBallPrefab;
  int electromagneticBallCount = 3;
  float damageFactor = 1, sonDamageFactor = 0.5f;  // of the bullet, and of a ball
  float specialBulletSpeed = 5;
  float electromagneticBallLifeTime = 5;
  float electromagneticBallHeight = 0.6f;
  float electromagneticBallRotateRadius = 0.2f;  // from the monster's body

  engine::Ref<FireBase> shooter;
  std::vector<engine::Ref<ElectromagneticBall>> electromagneticBallInstances;

  void OnSkill(engine::Ref<engine::SceneObject> target) override;
  // Ignores a ball that is not one of its live ones.
  void Remove(engine::Ref<ElectromagneticBall> ball);

 protected:
  void OnWake() override;

 private:
  void OnBulletHit(const BulletHitEnemyEvent& event);
  void AddBall(Actor& monster, engine::SceneObject& centre, int index);

  DESCRIBED(ElectromagneticBallSkill)
};

// Hurts the monster that it circles at each full turn, and whatever else it touches. It outlives that monster if
// another is near.
class ElectromagneticBall : public Holder<Product>, public ISkillDamage {
 public:
  float rotateSpeed = 360;  // degrees a second
  float nextTargetRange = 9;

  engine::Ref<engine::SceneObject> rotateTargetAI;
  engine::Ref<engine::SceneObject> rotateTarget;  // the centre, under which the balls of one cast hang
  float damagef = 0;
  float selfDamageTimer = 0;
  int count = 0;  // the balls that share the damage of a turn
  engine::Ref<ElectromagneticBallSkill> skill;

  void Set(engine::Ref<engine::SceneObject> monster, engine::Ref<engine::SceneObject> centre, int ballCount,
           float damageFactor, engine::Ref<ElectromagneticBallSkill> owner);
  // Of one turn.
  float SelfDamageTime() const { return rotateSpeed > 0 ? 360 / rotateSpeed : INFINITY; }
  void SendDamage(engine::Ref<IDirectDamage> target, float factor) override;
  // The last ball takes the centre along.
  void OnRemove() override;
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnWake() override;
  void OnFrame() override;

 private:
  void OnActorDead(const AIActorDeadEvent& event);

  DESCRIBED(ElectromagneticBall)
};
