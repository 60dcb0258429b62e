#include "engine/animation/springs/SpringBones.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Time.h"

namespace engine {

void SpringBone::Step(float seconds, Vector3 gravity) {
  if (seconds <= 0) return;
  Transform& bone = GetTransform();
  if (!rest_) rest_ = bone.LocalRotation();
  bone.SetLocalRotation(*rest_);
  const Vector3 root = bone.Position();
  const Vector3 atRest = bone.TransformPoint(Tip) - root;
  const Vector3 before = tip_.value_or(root + atRest);

  // Solved for the end of the step, so that no frame is too long for it.
  const Vector3 pull = (root + atRest - before) * Stiffness + gravity;
  velocity_ = (velocity_ + pull * seconds) / (1 + std::abs(Damping * seconds + Stiffness * seconds * seconds));
  const Vector3 wanted = OutsideColliders(before + velocity_ * seconds) - root;
  const Vector3 swung = RotateTowards(atRest, wanted, MaxAngle * DegreesToRadians, 0);

  tip_ = root + swung;
  velocity_ = (*tip_ - before) / seconds;
  bone.SetRotation(Quaternion::FromToRotation(atRest, swung) * bone.Rotation());
}

Vector3 SpringBone::OutsideColliders(Vector3 tip) const {
  for (const Ref<SpringCollider>& ball : Colliders) {
    if (!ball) continue;
    const Vector3 centre = ball->GetTransform().Position();
    if (Distance(tip, centre) < ball->Radius) tip = centre + (tip - centre).Normalized() * ball->Radius;
  }
  return tip;
}

void SpringManager::OnLateFrame() {
  for (const Ref<SpringBone>& bone : Bones) {
    if (bone && bone->IsActiveAndEnabled()) bone->Step(Time::Delta(), Gravity);
  }
}

DESCRIBE(SpringCollider) { type.Inherits<Component>().Fields<&SpringCollider::Radius>(); }

DESCRIBE(SpringBone) {
  using T = SpringBone;
  type.Inherits<Component>().Fields<&T::Tip, &T::Stiffness, &T::Damping, &T::MaxAngle, &T::Colliders>();
}

DESCRIBE(SpringManager) { type.Inherits<Component>().Fields<&SpringManager::Bones, &SpringManager::Gravity>(); }

}  // namespace engine
