#pragma once
#include "engine/render/meshes/Triangles.h"

namespace engine {

// All are centred. Box and Sphere are 1 across; Capsule and Cylinder are 1 across and 2 high; Plane is 10 by 10 and
// faces up; Quad is 1 by 1 and faces back, towards a camera that looks forward. Pellet stands in for a sphere where
// they come in thousands, as shots do: 12 triangles in the place of 440, shaded as if round, and 1 across and long,
// with its tips forward and back.
DESCRIBED_ENUM(MeshShape, Box, Sphere, Capsule, Cylinder, Plane, Quad, Pellet);

Triangles TrianglesOf(MeshShape shape);

}  // namespace engine
