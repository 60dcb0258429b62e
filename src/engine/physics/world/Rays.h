#pragma once
#include "engine/physics/Physics.h"

namespace engine::physics {

// All hits in their order. They last until the next call.
std::span<const RaycastHit> CastRay(Ray ray, float maxDistance, LayerMask layers);

}  // namespace engine::physics
