#pragma once
#include <optional>

#include "engine/scene/Component.h"

namespace engine {

namespace physics {
class Dynamics;
}

// Along and about the world's axes. Combine them with `|`; content gives a name or the sum.
DESCRIBED_ENUM(BodyConstraints, None_ = 0, FreezePositionX = 2, FreezePositionY = 4, FreezePositionZ = 8,
               FreezePosition = 14, FreezeRotationX = 16, FreezeRotationY = 32, FreezeRotationZ = 64,
               FreezeRotation = 112, KeepUprightOnFloor = 116, FreezeAll = 126);

constexpr BodyConstraints operator|(BodyConstraints a, BodyConstraints b) {
  return static_cast<BodyConstraints>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}

// A continuous body looks ahead along its way, so that it passes through nothing however fast it is.
DESCRIBED_ENUM(CollisionDetection, Discrete, Continuous);

// Moves its object by velocity, gravity and collisions, with the colliders of the object and its descendants as one
// piece. Setting the transform puts it elsewhere and keeps its velocity. Bodies never fall asleep.
// A value that is not finite, or a negative mass or drag, is refused with an error.
class RigidBody : public Component {
 public:
  bool UseGravity = true;
  BodyConstraints Constraints = BodyConstraints::None_;
  CollisionDetection Detection = CollisionDetection::Discrete;

  // A kinematic body is moved only by code. It pushes the others aside, and has no velocity.
  bool IsKinematic() const { return isKinematic_; }
  void SetKinematic(bool isKinematic);
  float Mass() const { return mass_; }
  void SetMass(float mass);
  // The share of the velocity that is lost in a second.
  float Drag() const { return drag_; }
  void SetDrag(float drag);
  float AngularDrag() const { return angularDrag_; }
  void SetAngularDrag(float drag);

  Vector3 Velocity() const { return velocity_; }
  void SetVelocity(Vector3 velocity);
  // In degrees a second.
  Vector3 AngularVelocity() const { return angularVelocity_; }
  void SetAngularVelocity(Vector3 velocity);

  // Goes there in the next fixed step, which also pushes a body that is not kinematic out of what it ran into.
  void MovePosition(Vector3 position);

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class physics::Dynamics;

  void TellColliders() const;

  bool isKinematic_ = false;
  float mass_ = 1;
  float drag_ = 0;
  float angularDrag_ = 0.05f;
  Vector3 velocity_;
  Vector3 angularVelocity_;
  std::optional<Vector3> destination_;
  int stepIndex_ = -1;  // among the bodies of the step that is running

  DESCRIBED(RigidBody)
};

}  // namespace engine
