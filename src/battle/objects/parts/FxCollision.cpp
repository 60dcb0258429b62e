/*
 * Turns a particle hit into direct damage on the actor struck, provided that damage has been set
 * and the struck object's tag type is among the targets.
 */
#include "battle/objects/parts/FxCollision.h"

#include "battle/actors/Actor.h"
#include "battle/flow/BattleUtils.h"
#include "engine/base/types/Describe.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void FxCollision::Set(float damage, std::vector<ObjectType> target) {
  Damage = damage;
  Targets = std::move(target);
}

void FxCollision::OnParticleCollision(SceneObject& other) {
  if (BattleUtils::LogHits) Log::Info("粒子碰撞！{0}", other.Name());
  // Damage starts at 0 and Targets starts empty, so particles hurt nobody until both are filled.
  if (Damage <= 0 || std::ranges::count(Targets, ExtensionMethods::GetTagType(other)) == 0) return;
  if (const Ref<Actor> actor = other.GetComponent<Actor>())
    actor->DirectDamage(Damage, {}, 0, AttackType::Other, DmgName);
}

DESCRIBE(FxCollision) {
  type.Inherits<Component>()
      .Fields<&FxCollision::Damage, &FxCollision::Targets, &FxCollision::DmgName>()
      .Methods<&FxCollision::Set>();
}
