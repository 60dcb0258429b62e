#pragma once
#include "battle/weapons/skills/Skills.h"
#include "framework/core/Holder.h"
#include "framework/game/effects/Product.h"

class FireBase;

// Sends a ShockWave towards the target.
class ShockWaveSkill : public PowerSkill {
 public:
  engine::Ref<engine::SceneObject> prefab;  // at scale 1 it is 2 wide
  float distance = 8;                       // also the force of its knock-back
  float width = 4, speed = 10;
  float damageFactor = 1.2f;

  engine::Ref<FireBase> shooter;

  void OnSkill(engine::Ref<engine::SceneObject> target) override;

 protected:
  void OnWake() override;

  DESCRIBED(ShockWaveSkill)
};

// Hits each monster on its way once, and every obstacle. The room's walls end it.
class ShockWave : public Holder<Product>, public ISkillDamage {
 public:
  float speed = 0, dfactor = 0, distance = 0, repelForce = 0;
  float timer = 0;
  std::string DmgName;
  std::vector<engine::Ref<engine::SceneObject>> triggerAIActors;  // hit already

  void Set(float newSpeed, float damageFactor, float newDistance, float newRepelForce);
  // Seconds that it travels.
  float time() const { return speed > 0 ? distance / speed : 0; }
  void SendDamage(engine::Ref<IDirectDamage> target, float factor) override;
  // On the wall that is just ahead, if there is one.
  void PlayHitEffect() const;
  void Remove();
  void OnRemove() override { Remove(); }
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnWake() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void HitMonster(const engine::SceneObject& touched);

  DESCRIBED(ShockWave)
};
