/*
 * Takes a summon from a shield in a ring to a flying sword. Init ties it to its master and listens
 * for the end of its shield, which removes the stele. TriggerAction stops the ring, turns the
 * stele away from its master and starts the flip; when that tween completes, OnFrame begins to
 * move it. Collisions can hurt an actor in any phase, but remove the stele only once it is
 * triggered.
 */
#include "battle/objects/SteleStructure.h"

#include "battle/actors/Actor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/DestructibleObj.h"
#include "battle/weapons/bullets/Movers.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void SteleStructure::Init(int masterId) {
  rotateTarget = GameHelper::GetActiveActorByID(masterId);
  Summoned::Init(masterId);
  // Id creates the value on demand, so the shield need not have been asked before. The shield
  // object and its DestructibleObj must both be present.
  shidId = lightShield->GetComponent<DestructibleObj>()->Id();
  held_.Listen(On<&SteleStructure::OnObjectBroken>(this));
}

void SteleStructure::OnObjectBroken(const DestructibleObjDestoryEvent& event) {
  // Every DestructibleObj sends this event when destroyed, so the id picks out the stele's own
  // shield.
  if (event.id != shidId) return;
  OnRemove();
  held_.Release();
}

void SteleStructure::TriggerAction(Callback<> onEnd) {
  if (isShootTriggered) return;
  StopRing();
  if (rotateTarget) {
    // Level and away from the master: with the master at the origin and the stele at (3, 1, 4),
    // forward becomes (3, 0, 4).
    GetTransform().SetForward((GetTransform().Position() - rotateTarget->GetTransform().Position()).WithY(0));
  }
  lightShield->SetActive(false);
  lightSword->SetActive(true);
  Owner().GetOrAddComponent<RigidBody>()->UseGravity = false;
  Flip();
  isShootTriggered = true;
  Summoned::TriggerAction(std::move(onEnd));
}

void SteleStructure::StopRing() {
  const Ref<Transform> ring = GetTransform().Parent();
  // The orbit sits on the parent. A stele without a parent or an orbit simply goes on.
  if (const Ref<PlanetComponent> orbit = ring ? ring->GetComponent<PlanetComponent>() : nullptr)
    orbit->Activate = false;
}

void SteleStructure::Flip() {
  // Set before TriggerAction sets isShootTriggered, so IsFlying does not turn true until the flip
  // is over.
  isShootAnimation = true;
  // From a level stance this lays the stele down with its Up pointing back at the master, so the
  // flight along -Up leads away.
  const Vector3 flipped = GetTransform().LocalEulerAngles() + Vector3{90, 180, 0};
  const Tween flip = Tweens::LocalRotate(GetTransform(), flipped, flipTime);
  if (flipCurve) flip.SetEase(flipCurve->animationCurve);
  flip.OnComplete({this, [this] { isShootAnimation = false; }});
}

void SteleStructure::OnFrame() {
  // Up is already a world direction, hence Space::World.
  if (IsFlying()) GetTransform().Translate(-GetTransform().Up() * shootSpeed * Time::Delta(), Space::World);
}

void SteleStructure::OnCollisionEnter(const Collision& collision) {
  const ObjectType kind = ExtensionMethods::GetTagType(collision.OtherObject());
  const bool hurts = std::ranges::count(damageTypes, kind) > 0;
  if (const Ref<Actor> victim = hurts ? collision.OtherObject().GetComponentInParent<Actor>() : nullptr) {
    victim->DirectDamage(atkDamageFactor * static_cast<float>(Damage), {}, 0, ::AttackType::NormalAttack, "");
  }
  // By default Player is in both lists: an untriggered stele hurts the player and stays, while a
  // triggered one goes even in mid-flip.
  if ((hurts && IsFlying()) || (isShootTriggered && std::ranges::count(shootCollisionType, kind) > 0)) OnRemove();
}

Ref<SceneObject> SteleStructure::RotateTarget() const { return rotateTarget ? &rotateTarget->Owner() : nullptr; }

void SteleStructure::SetRotateTarget(Ref<SceneObject> master) {
  rotateTarget = master ? master->GetComponent<Actor>() : nullptr;
}

int SteleStructure::GetSourceId() const { throw std::logic_error("The method or operation is not implemented."); }

DESCRIBE(ICircleUnit) {
  type.State<&ICircleUnit::RotateSpeed, &ICircleUnit::RadiusSpeed>()
      .Property<&ICircleUnit::RotateTarget, &ICircleUnit::SetRotateTarget>();
}

DESCRIBE(SteleStructure) {
  using T = SteleStructure;
  type.Inherits<Summoned>()
      .Implements<ICircleUnit>()
      .Field<&T::RotateSpeed>("rotateSpeed")
      .Field<&T::RadiusSpeed>("radiusSpeed")
      .Fields<&T::shootSpeed, &T::atkDamageFactor, &T::lightShield, &T::lightSword>()
      .Field<&T::flipTime>("出剑时间")
      .Field<&T::flipCurve>("剑旋转曲线")
      .Fields<&T::damageTypes, &T::shootCollisionType>()
      .State<&T::rotateTarget, &T::isShootTriggered, &T::isShootAnimation, &T::shidId>();
}
