#pragma once
// The skills of a weapon that fires bullets. Theirs hit as the weapon's own do.
#include "battle/weapons/skills/Skills.h"

class ShooterSystem;

// Launches a slow, spinning carrier that bounces off the walls while its emitters fire.
class FullFireSkill : public ActiveSkill {
 public:
  engine::Ref<engine::SceneObject> firstBulletPrefab;  // the carrier
  float lifeTime = 8;
  float firstBulletHeight = 0.6f, firstBulletSpeed = 5;
  float rotateSpeed = 0.6f;  // turns a second

  engine::Ref<ShooterSystem> shooter;  // the weapon's

  void OnSkill(engine::Ref<engine::SceneObject> target) override;

 protected:
  void OnWake() override;

  DESCRIBED(FullFireSkill)
};

// A curtain of bullets from an emitter of its own.
class BigDanmu : public PowerSkill {
 public:
  engine::Ref<ShooterSystem> shooter;
  float damageFactor = 1.2f;  // of the weapon's damage

  engine::Ref<ShooterSystem> _shooter;  // the weapon's

  void OnSkill(engine::Ref<engine::SceneObject> target) override;
  // Takes over the weapon's settings, and fires.
  void SetProp();

 protected:
  void OnWake() override;

  DESCRIBED(BigDanmu)
};
