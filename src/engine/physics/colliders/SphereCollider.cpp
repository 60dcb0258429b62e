/*
 * Makes a sphere whose radius follows the greatest scale magnitude: 0.5 at a scale of (1, -3, 2)
 * gives 1.5.
 */
#include "engine/physics/colliders/SphereCollider.h"

#include "engine/base/types/Describe.h"

namespace engine {

ColliderShape SphereCollider::ShapeAt(Vector3 scale) const {
  const auto [x, y, z] = Abs(scale);
  return {ColliderShape::Round{radius_ * std::max({x, y, z})}};
}

DESCRIBE(SphereCollider) {
  type.Inherits<Collider>().Field<&SphereCollider::radius_, &SphereCollider::SetRadius>("Radius");
}

}  // namespace engine
