/*
 * Runs a damaging ball that shrinks over its life and hurts each enemy at most once per damageDur.
 * Init sizes it and starts both the lifetime and the shrinking. OnStay deals the damage and notes
 * the monster in a cooldown list, which the fixed step counts down. OnClose hides the ball, plays
 * the closing effect and destroys the object.
 */
#include "battle/objects/traps/ElementBall.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Layers.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void ElementBall::OnWake() {
  state = State::Triggerable;
  // The element is read once, at waking, so a later change of elementType leaves the tags as they
  // are.
  damageTags = {elementType == ElementType::Ice ? "冰冻" : elementType == ElementType::Flame ? "火焰" : "雷电"};
}

void ElementBall::OnStart() { Owner().SetLayer(Layers::IndexOf("Collider")); }

void ElementBall::Init(float givenDamage, float range, float life) {
  damage = givenDamage;
  lifeTime = life;
  if (elementPrefab) {
    // A range of 2 with addRadius 0.2 gives 2.2, used both as the scale of the look, whose own
    // radius is 1, and as the radius of the colliders, so that what is seen matches what hurts.
    // Without a prefab the colliders keep their radius.
    const float reach = range + addRadius;
    const Ref<SceneObject> element = Instantiate(elementPrefab, GetTransform());
    element->GetTransform().SetLocalScale(Vector3::One * reach);
    for (const Ref<SphereCollider>& sphere : GetComponents<SphereCollider>()) sphere->SetRadius(reach);
    ExtensionMethods::StartAllEffect(element);
  }
  CloseAfter(lifeTime);
  // Scaling the ball itself shrinks its colliders as well. A life of 10 seconds shrinks for 9.9,
  // so the smallest size is reached just before the close.
  Tweens::Scale(GetTransform(), minRadius, lifeTime - 0.1f);
}

void ElementBall::OnStay(Collider& other) {
  // The root stands for the whole monster, so several colliders of one body share one cooldown.
  SceneObject& monster = other.GetTransform().Root().Owner();
  const int id = monster.InstanceId();
  if (ExtensionMethods::GetTagType(monster) != ObjectType::Enemy) return;
  if (std::ranges::count(cooldowns_, id, &Cooldown::MonsterId) > 0) return;
  const Ref<PlayerActor> player = GameHelper::Player();
  // The cooldown starts only when Hurt reports a hit; after a refused one, the next contact may
  // try again.
  if (player && Hurt(other, damage, damageTags, player->ID, DmgName)) cooldowns_.push_back({id, damageDur});
}

void ElementBall::OnFixedStep() {
  for (Cooldown& cooldown : cooldowns_) cooldown.Left -= Time::Delta();
  std::erase_if(cooldowns_, [](const Cooldown& cooldown) { return cooldown.Left < 0; });
}

void ElementBall::OnClose() {
  Trap::OnClose();
  state = State::DeTriggerable;
  // An object that is already being destroyed gets no closing effect and no second Destroy.
  if (Owner().IsDoomed()) return;
  Owner().SetActive(false);
  if (ClosePrefab) {
    const Ref<SceneObject> effect = EffectSystem::Instance().PlayFromPrefab(ClosePrefab, nullptr, 1);
    effect->GetTransform().SetPosition(GetTransform().Position());
  }
  Owner().Destroy();
  cooldowns_.clear();
}

DESCRIBE(ElementBall) {
  using T = ElementBall;
  type.Inherits<Trap>()
      .Fields<&T::elementPrefab, &T::ClosePrefab, &T::damage, &T::elementType, &T::lifeTime, &T::minRadius,
              &T::addRadius, &T::damageDur, &T::speed>()
      .Methods<&T::SetDamageDur>();
}
