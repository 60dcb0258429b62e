/*
 * Guards the values of a body and enters it into the world's list of bodies while it is enabled.
 * Setters drop a value that fails its check and keep the old one. Whatever changes which body
 * carries a collider, or how, is passed on through TellColliders to the colliders of this object
 * and those below it.
 */
#include "engine/physics/RigidBody.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/world/World.h"
#include "engine/scene/ComponentChecks.h"

namespace engine {
namespace {

// Keeps the mass above zero: a mass of 0 is accepted, but stored as this.
constexpr float LeastMass = 1e-6f;

}  // namespace

void RigidBody::SetKinematic(bool isKinematic) {
  if (std::exchange(isKinematic_, isKinematic) == isKinematic) return;
  // Cleared in both directions. A kinematic body has no velocity of its own, and one that stops
  // being kinematic starts at rest.
  velocity_ = angularVelocity_ = {};
  TellColliders();
}

void RigidBody::SetMass(float mass) {
  if (Accepts(*this, IsSize(mass), "mass")) mass_ = std::max(mass, LeastMass);
}

void RigidBody::SetDrag(float drag) {
  if (Accepts(*this, IsSize(drag), "drag")) drag_ = drag;
}

void RigidBody::SetAngularDrag(float drag) {
  if (Accepts(*this, IsSize(drag), "angular drag")) angularDrag_ = drag;
}

void RigidBody::SetVelocity(Vector3 velocity) {
  // The value is checked first, so a bad one is refused on a kinematic body as well; a good one is
  // then dropped there.
  if (Accepts(*this, velocity.IsFinite(), "velocity") && !isKinematic_) velocity_ = velocity;
}

void RigidBody::SetAngularVelocity(Vector3 velocity) {
  if (Accepts(*this, velocity.IsFinite(), "angular velocity") && !isKinematic_) angularVelocity_ = velocity;
}

void RigidBody::MovePosition(Vector3 position) {
  if (Accepts(*this, position.IsFinite(), "position")) destination_ = position;
}

// Content fills the fields without their setters.
void RigidBody::OnWake() {
  // Each field is set to its default and the loaded value is then sent through the setter. A
  // refused value so leaves the default: a mass that is not finite becomes 1.
  SetMass(std::exchange(mass_, 1));
  SetDrag(std::exchange(drag_, 0));
  SetAngularDrag(std::exchange(angularDrag_, 0));
  SetVelocity(std::exchange(velocity_, {}));
}

void RigidBody::OnEnable() {
  physics::World::Get().Bodies.Add(*this);
  TellColliders();
}

void RigidBody::OnDisable() {
  // A move still waiting would otherwise be left over for the next time the body is enabled.
  destination_.reset();
  physics::World::Get().Bodies.Remove(*this);
  TellColliders();
}

void RigidBody::TellColliders() const {
  // OnParentChanged touches the role of each collider that has a proxy, which is what a change of
  // body needs too. The rest look up their body when asked.
  for (const Ref<Collider>& collider : GetComponentsInChildren<Collider>()) collider->OnParentChanged();
}

DESCRIBE(RigidBody) {
  using B = RigidBody;
  type.Inherits<Component>()
      .Fields<&B::UseGravity, &B::Constraints, &B::Detection>()
      .Field<&B::isKinematic_, &B::SetKinematic>("IsKinematic")
      .Field<&B::mass_, &B::SetMass>("Mass")
      .Field<&B::drag_, &B::SetDrag>("Drag")
      .Field<&B::angularDrag_, &B::SetAngularDrag>("AngularDrag")
      .Field<&B::velocity_, &B::SetVelocity>("Velocity")
      .Property<&B::AngularVelocity, &B::SetAngularVelocity>()
      .Methods<&B::MovePosition>();
}

}  // namespace engine
