/*
 * On start it takes the id and attack of the Actor above it, and each collider that enters with a
 * tag in DamageTypes is then offered a hit through its IHit.
 */
#include "battle/weapons/special/MeleeAtkSystem.h"

#include "battle/actors/Actor.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void MeleeAtkSystem::OnStart() {
  Owner().SetTag("Melee");
  DmgName = "碰撞伤害";
  ai = GetComponentInParent<Actor>();
  if (!ai) return;
  sourceId = ai->ID;
  // Read once, so a later change of the actor's attack does not reach Damage.
  Damage = static_cast<int>(ai->BattleProperty.Atk());
}

void MeleeAtkSystem::OnTriggerEnter(Collider& other) {
  if (!std::ranges::count(DamageTypes, ExtensionMethods::GetTagType(other.Owner()))) return;
  if (const Ref<IHit> receiver = other.GetComponentInParent<IHit>()) receiver->OnHit(Owner(), DamageTags);
}

DESCRIBE(MeleeAtkSystem) {
  using M = MeleeAtkSystem;
  type.Inherits<FireBase>().Fields<&M::DamageTags, &M::DamageTypes>().State<&M::sourceId, &M::ai>();
}
