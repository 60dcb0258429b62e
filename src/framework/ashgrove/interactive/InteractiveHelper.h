#pragma once
#include "engine/physics/Physics.h"
#include "framework/ashgrove/utility/Direction.h"

namespace Ashgrove::Interactive::InteractiveHelper {

// Whether it hit something that is still there, and that thing's transform.
bool IsRayHit(const engine::RaycastHit& hit);
bool IsRayHit(const engine::RaycastHit& hit, engine::Ref<engine::Transform>& transform);

// The transform's own axis in the world. Throws std::out_of_range for a number that is no direction.
engine::Vector3 ToVector3(Direction direction, engine::Ref<engine::Transform> trans);

}  // namespace Ashgrove::Interactive::InteractiveHelper
