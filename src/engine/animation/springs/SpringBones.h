#pragma once
// Hair, cloth and aerials: bones that lag behind the pose and swing back into it.
#include "engine/scene/Component.h"

namespace engine {

// A ball that the tips of spring bones stay out of.
class SpringCollider : public Component {
 public:
  float Radius = 0.1f;  // in the world

  DESCRIBED(SpringCollider)
};

// Turns its object so that its tip follows a spring. It rests in the local rotation that it had at its first step.
class SpringBone : public Component {
 public:
  Vector3 Tip = Vector3::Down;  // local
  float Stiffness = 120;        // the pull towards rest, for each unit of the way there
  float Damping = 8;            // the rate a second at which the tip loses its speed
  float MaxAngle = 60;          // degrees from rest
  std::vector<Ref<SpringCollider>> Colliders;

  void Step(float seconds, Vector3 gravity);

 protected:
  void OnEnable() override { tip_.reset(); }

 private:
  Vector3 OutsideColliders(Vector3 tip) const;

  std::optional<Quaternion> rest_;
  std::optional<Vector3> tip_;  // in the world
  Vector3 velocity_;

  DESCRIBED(SpringBone)
};

// Steps its bones after the clips have posed the skeleton. A parent stands before its children in the list.
class SpringManager : public Component {
 public:
  std::vector<Ref<SpringBone>> Bones;
  Vector3 Gravity{0, -2, 0};

 protected:
  void OnLateFrame() override;

  DESCRIBED(SpringManager)
};

}  // namespace engine
