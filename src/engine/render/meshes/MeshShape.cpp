/*
 * Builds the triangles of the built-in shapes around the origin. Flat shapes are put together from
 * square faces. Round ones are outlines of rings that Lathe turns about the y axis, where
 * neighbouring rings are joined by triangles. Rings at the same place but with different normals
 * give a sharp edge, as at the rims of the cylinder. TrianglesOf picks the recipe and returns a
 * new list at each call.
 */
#include "engine/render/meshes/MeshShape.h"

#include "engine/base/math/Quaternion.h"

namespace engine {
namespace {

// A sphere pays for each sector in every ring; a cylinder is often a wide platform.
constexpr uint32_t SectorsOfSphere = 20, SectorsOfCylinder = 48, SectorsOfPellet = 6;
constexpr int RingsOfHalfSphere = 6;

// Adds a square whose centre lies `distance` along the normal. Both directions must be unit
// vectors at right angles, or the square is distorted. The corners run lower left, upper left,
// upper right, lower right, which decides the side that shows.
void AddFace(Triangles& triangles, Vector3 normal, Vector3 up, float size, float distance) {
  const Vector3 right = Cross(normal, up);
  const auto corner = [&](float x, float y) {
    return Vertex{normal * distance + (right * (x - 0.5f) + up * (y - 0.5f)) * size, {x, y}, Color::White, normal};
  };
  triangles.AddQuad(corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0));
}

// A point of an outline, as (distance from the y axis, height).
struct Ring {
  Vector2 Position;
  Vector2 Normal;
};

// Turns an outline, given from the bottom up, about the y axis.
Triangles Lathe(uint32_t sectors, const std::vector<Ring>& rings) {
  Triangles triangles;
  const float bottom = rings.front().Position.y, top = rings.back().Position.y;
  for (const auto& [position, normal] : rings) {
    // One vertex more than there are sectors: the last lies on the first but has u = 1 instead of
    // 0, so that a texture closes without running backwards.
    for (uint32_t sector = 0; sector <= sectors; ++sector) {
      const float around = static_cast<float>(sector) / sectors;
      const Vector3 out{std::cos(around * 2 * Pi), 0, std::sin(around * 2 * Pi)};
      triangles.Vertices.push_back({(out * position.x).WithY(position.y),
                                    {around, InverseLerp(bottom, top, position.y)},
                                    Color::White,
                                    (out * normal.x).WithY(normal.y)});
    }
  }
  for (uint32_t ring = 0; ring + 1 < rings.size(); ++ring) {
    const Vector2 lower = rings[ring].Position, upper = rings[ring + 1].Position;
    // Rings at the same place only change the normal and get no triangles between them.
    for (uint32_t sector = 0; sector < sectors && lower != upper; ++sector) {
      // With 20 sectors a ring has 21 vertices, so ring 1 starts at 21 and the one above it at 42.
      const uint32_t low = ring * (sectors + 1) + sector, high = low + sectors + 1;
      // A ring of radius 0 is a single point, and the triangle with two corners on it is left out.
      // The cylinder thus gets one triangle per sector for each cap and two for its wall, 48 * 4 =
      // 192.
      if (upper.x > 0) triangles.Indices.insert(triangles.Indices.end(), {low, high, high + 1});
      if (lower.x > 0) triangles.Indices.insert(triangles.Indices.end(), {low, high + 1, low + 1});
    }
  }
  return triangles;
}

// Two half spheres that lie `gap` apart.
Triangles Rounded(float gap) {
  std::vector<Ring> rings;
  for (const int side : {-1, 1}) {
    // Both halves include the equator. For a sphere the two rings coincide and Lathe skips them;
    // for a capsule they lie 1 apart and the space between becomes its straight wall.
    for (int step = 0; step <= RingsOfHalfSphere; ++step) {
      const int level = side < 0 ? step - RingsOfHalfSphere : step;
      const float angle = Pi / 2 * level / RingsOfHalfSphere;
      // At the poles the radius is set to exactly 0, since the cosine of a rounded right angle is
      // not, and Lathe compares it with 0.
      const Vector2 normal{std::abs(level) == RingsOfHalfSphere ? 0 : std::cos(angle), std::sin(angle)};
      rings.push_back({normal / 2 + Vector2{0, side * gap / 2}, normal});
    }
  }
  return Lathe(SectorsOfSphere, rings);
}

// Two six-sided cones joined at the base, 12 triangles in all. The turn lays the long axis from y
// along z, and as a pure rotation it keeps the winding.
Triangles Pellet() {
  Triangles triangles = Lathe(SectorsOfPellet, {{{0, -0.5f}, {0, -1}}, {{0.5f, 0}, {1, 0}}, {{0, 0.5f}, {0, 1}}});
  const Quaternion forward = Quaternion::Euler(90, 0, 0);
  for (Vertex& vertex : triangles.Vertices) {
    vertex.Position = forward * vertex.Position;
    vertex.Normal = forward * vertex.Normal;
  }
  return triangles;
}

}  // namespace

Triangles TrianglesOf(MeshShape shape) {
  Triangles triangles;
  switch (shape) {
    case MeshShape::Box:
      for (const Vector3 side : {Vector3::Back, Vector3::Forward, Vector3::Left, Vector3::Right})
        AddFace(triangles, side, Vector3::Up, 1, 0.5f);
      // Up would be parallel to these normals and make the cross product in AddFace zero, so
      // Forward takes its place.
      for (const Vector3 side : {Vector3::Up, Vector3::Down}) AddFace(triangles, side, Vector3::Forward, 1, 0.5f);
      break;
    case MeshShape::Sphere:
      return Rounded(0);
    case MeshShape::Capsule:
      return Rounded(1);
    case MeshShape::Cylinder:
      return Lathe(SectorsOfCylinder, {{{0, -1}, {0, -1}},
                                       {{0.5f, -1}, {0, -1}},
                                       {{0.5f, -1}, {1, 0}},
                                       {{0.5f, 1}, {1, 0}},
                                       {{0.5f, 1}, {0, 1}},
                                       {{0, 1}, {0, 1}}});
    case MeshShape::Pellet:
      return Pellet();
    case MeshShape::Plane:
      AddFace(triangles, Vector3::Up, Vector3::Forward, 10, 0);
      break;
    case MeshShape::Quad:
      AddFace(triangles, Vector3::Back, Vector3::Up, 1, 0);
      break;
  }
  return triangles;
}

}  // namespace engine
