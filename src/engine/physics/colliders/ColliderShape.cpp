/*
 * Finds the world box around a turned shape, in closed form for round shapes and boxes and vertex
 * by vertex for meshes.
 */
#include "engine/physics/colliders/ColliderShape.h"

#include "engine/render/meshes/Mesh.h"

namespace engine {

Bounds ColliderShape::BoundsAt(Vector3 center, Quaternion rotation) const {
  if (const auto* round = std::get_if<Round>(&Form)) {
    return {center, (Abs(rotation * round->Reach) + Vector3::One * round->Radius) * 2};
  }
  if (const auto* box = std::get_if<Box>(&Form)) {
    const auto [x, y, z] = box->Extents * 2;
    // A 2 by 2 face turned by 45 degrees spans about 1.41 + 1.41 = 2.83.
    return {center,
            Abs(rotation * Vector3{x, 0, 0}) + Abs(rotation * Vector3{0, y, 0}) + Abs(rotation * Vector3{0, 0, z})};
  }
  const Triangles& triangles = std::get<Triangles>(Form);
  // Without vertices the loop would leave its infinite start values as the bounds.
  if (!triangles.Source || triangles.Source->Positions.empty()) return {center, {}};
  Vector3 least = Vector3::Infinite, most = -Vector3::Infinite;
  for (const Vector3 vertex : triangles.Source->Positions) {
    const Vector3 point = center + rotation * Scale(vertex, triangles.Scale);
    least = Min(least, point);
    most = Max(most, point);
  }
  return Bounds::Between(least, most);
}

}  // namespace engine
