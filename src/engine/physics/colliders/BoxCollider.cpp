/*
 * Scales the full size by the scale's magnitudes and halves it, so that a mirrored object still
 * gets positive extents.
 */
#include "engine/physics/colliders/BoxCollider.h"

#include "engine/base/types/Describe.h"

namespace engine {

ColliderShape BoxCollider::ShapeAt(Vector3 scale) const { return {ColliderShape::Box{Scale(size_, Abs(scale)) / 2}}; }

DESCRIBE(BoxCollider) { type.Inherits<Collider>().Field<&BoxCollider::size_, &BoxCollider::SetSize>("Size"); }

}  // namespace engine
