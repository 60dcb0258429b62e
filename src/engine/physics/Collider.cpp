/*
 * Keeps the physics world informed about a collider. While the collider takes part it has a proxy,
 * and changes are passed on as a touch of that proxy that says what kind of change it was. Changes
 * of shape go through AcceptShape, which checks them first and also does the joining on enable.
 */
#include "engine/physics/Collider.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/world/World.h"

namespace engine {

using physics::World;

void Collider::SetTrigger(bool isTrigger) {
  if (std::exchange(isTrigger_, isTrigger) != isTrigger && proxy_) World::Get().Touch(*proxy_, physics::Change::Role);
}

// Reshape puts the old centre back if AcceptShape refuses the new one.
void Collider::SetCenter(Vector3 center) { Reshape(center_, center); }

Ref<RigidBody> Collider::AttachedBody() const {
  for (const Transform* place = &GetTransform(); place; place = place->Parent().Get()) {
    // A disabled body is passed over, and the search goes on with the ancestors.
    const Ref<RigidBody> body = place->GetComponent<RigidBody>();
    if (body && body->IsActiveAndEnabled()) return body;
  }
  return nullptr;
}

Bounds Collider::WorldBounds() const { return Shape().BoundsAt(WorldCenter(), GetTransform().Rotation()); }

void Collider::OnParentChanged() {
  if (proxy_) World::Get().Touch(*proxy_, physics::Change::Role);
}

void Collider::OnEnable() { AcceptShape(); }

void Collider::OnDisable() {
  // There is no proxy if the shape was refused on enabling.
  if (proxy_) World::Get().Remove(*proxy_);
}

bool Collider::AcceptShape() {
  if (!center_.IsFinite() || !HasSoundSize()) {
    Log::Error("The {0} of \"{1}\" cannot have a size that is negative or not finite", GetType().Name, Owner().Path());
    return false;
  }
  if (proxy_) {
    World::Get().Touch(*proxy_, physics::Change::Shape);
  } else if (IsActiveAndEnabled()) {
    // Also reached from a setter: a collider enabled with an unsound size stays out of the world,
    // and joins once a setter gives it a sound one.
    World::Get().Add(*this);
  }
  return true;
}

DESCRIBE(Collider) {
  type.Inherits<Component>()
      .Field<&Collider::isTrigger_, &Collider::SetTrigger>("IsTrigger")
      .Field<&Collider::center_, &Collider::SetCenter>("Center")
      .Fields<&Collider::Friction, &Collider::Bounciness>()
      .Properties<&Collider::AttachedBody, &Collider::WorldCenter, &Collider::WorldBounds>();
}

DESCRIBE(Collision) {
  type.Fields<&Collision::Own, &Collision::Other, &Collision::Point, &Collision::Normal, &Collision::RelativeVelocity>()
      .Properties<&Collision::OtherObject>();
}

}  // namespace engine
