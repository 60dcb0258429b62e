#pragma once
#include <memory>

#include "engine/physics/colliders/ColliderShape.h"

class btCollisionShape;

namespace engine::physics {

std::unique_ptr<btCollisionShape> MakeShape(const ColliderShape& shape);

}  // namespace engine::physics
