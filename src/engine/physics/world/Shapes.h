#pragma once
#include <memory>

#include "engine/physics/colliders/ColliderShape.h"

class btCollisionShape;

namespace engine::physics {

std::unique_ptr<btCollisionShape> MakeShape(const ColliderShape& shape);
// Of a shape that was made from a mesh that is not convex.
Vector3 FaceNormal(const btCollisionShape& surface, int triangle);

}  // namespace engine::physics
