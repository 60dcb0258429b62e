#pragma once
#include "battle/weapons/skills/Skills.h"

class EffectQueue;
class FireBase;

// A vortex that travels towards the target, pulls monsters in, grinds them, and explodes when its effect's loop ends.
class VortexNebulaCrackSkill : public ActiveSkill {
 public:
  engine::Ref<engine::SceneObject> prefab;  // with an EffectQueue; at scale 1 its radius is 2
  float radius = 2;
  float sustainedDamageFactor = 0.1f, boomDamageFactor = 3;
  float moveSpeed = 1;
  float lifeTime = 8;
  float hitDur = 0.2f;  // seconds between two hits
  float dragSpeed = 2;
  bool isStopMeetCollider = true;  // obstacles stop it too, not only the room's walls
  std::vector<ObjectType> damageTargets{ObjectType::Enemy, ObjectType::Collider};

  engine::Ref<engine::SceneObject> ins;
  engine::Ref<FireBase> shooter;
  float timer = 100, hitTimer = 0;
  engine::Ref<EffectQueue> effQueue;

  // A vortex that is still there goes first.
  void OnSkill(engine::Ref<engine::SceneObject> target) override;

 protected:
  void OnWake() override;
  void OnFixedStep() override;

 private:
  void Advance();
  void Pull();
  void Hit(float factor);

  DESCRIBED(VortexNebulaCrackSkill)
};
