/*
 * Turns radius, height and direction into a line with a radius around it.
 */
#include "engine/physics/colliders/CapsuleCollider.h"

#include "engine/base/types/Describe.h"

namespace engine {

ColliderShape CapsuleCollider::ShapeAt(Vector3 scale) const {
  const Vector3 axis = direction_ == CapsuleAxis::X   ? Vector3::Right
                       : direction_ == CapsuleAxis::Z ? Vector3::Forward
                                                      : Vector3::Up;
  // The axis' own component becomes 0 here, so only the two scales across it compete.
  const auto [x, y, z] = Scale(Abs(scale), Vector3::One - axis);
  const float radius = radius_ * std::max({x, y, z});
  // A height of 2 and a radius of 0.5 at scale 1 reach 2 / 2 - 0.5 = 0.5 each way.
  return {ColliderShape::Round{radius, axis * std::max(0.0f, height_ * Dot(Abs(scale), axis) / 2 - radius)}};
}

DESCRIBE(CapsuleCollider) {
  using C = CapsuleCollider;
  type.Inherits<Collider>()
      .Field<&C::radius_, &C::SetRadius>("Radius")
      .Field<&C::height_, &C::SetHeight>("Height")
      .Field<&C::direction_, &C::SetDirection>("Direction");
}

}  // namespace engine
