#pragma once
#include <variant>

#include "engine/base/Ref.h"
#include "engine/base/math/Quaternion.h"
#include "engine/base/math/Shapes.h"

namespace engine {

class Mesh;

// A collider's geometry in world units, about its centre and before it is turned.
struct ColliderShape {
  struct Box {
    Vector3 Extents;
  };
  // All points within the radius of the line from -Reach to Reach, which runs along an axis. No reach: a sphere.
  struct Round {
    float Radius = 0;
    Vector3 Reach;
  };
  struct Triangles {
    Ref<Mesh> Source;  // may be empty
    Vector3 Scale;
    bool Convex = false;
  };

  std::variant<Box, Round, Triangles> Form;

  Bounds BoundsAt(Vector3 center, Quaternion rotation) const;
};

inline Vector3 Abs(Vector3 v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

}  // namespace engine
