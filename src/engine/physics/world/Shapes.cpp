/*
 * Builds the Bullet shape for a collider's form: boxes, spheres and capsules directly, convex
 * meshes as hulls, other meshes as triangle trees. MakeShape picks the Make overload by the form.
 * A Surface also keeps a normal for each triangle in the order they were added, and FaceNormal
 * reads it by Bullet's triangle index.
 */
#include "engine/physics/world/Shapes.h"

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <btBulletCollisionCommon.h>

#include "engine/physics/world/Conversions.h"
#include "engine/render/meshes/Mesh.h"

namespace engine::physics {
namespace {

using Made = std::unique_ptr<btCollisionShape>;

// Bullet divides by sizes.
constexpr float LeastSize = 1e-4f;
// Bullet rounds edges by a margin. Its own, 0.04, would show at the corners of walls.
constexpr float Margin = 0.005f;

// A base and not a member of Surface, because bases are made in the order they are listed and
// before members. They go in reverse, so the triangles also outlast Bullet's part.
struct TriangleStore {
  std::unique_ptr<btTriangleMesh> Triangles;
};

// Without this, what slides over a flat mesh stumbles at the edges between its triangles.
bool SmoothInnerEdges(btManifoldPoint& point, const btCollisionObjectWrapper* other, int, int,
                      const btCollisionObjectWrapper* surface, int part, int triangle) {
  btAdjustInternalEdgeContacts(point, surface, other, part, triangle);
  return true;
}

// Owns its triangles, which have to be there before Bullet's part is made.
struct Surface : TriangleStore, btBvhTriangleMeshShape {
  explicit Surface(std::unique_ptr<btTriangleMesh> triangles)
      : TriangleStore{std::move(triangles)}, btBvhTriangleMeshShape(Triangles.get(), true) {
    // The shape keeps a pointer to Edges, which therefore has to live as long as it does.
    btGenerateInternalEdgeInfo(this, &Edges);
    // One callback for all of Bullet, run only for objects with the flag that Proxy::UpdateShape
    // gives to triangle meshes.
    gContactAddedCallback = &SmoothInnerEdges;
  }

  btTriangleInfoMap Edges;
  std::vector<Vector3> Normals;
};

Made Make(const ColliderShape::Box& box) {
  auto made = std::make_unique<btBoxShape>(ToBullet(Max(box.Extents, Vector3::One * LeastSize)));
  // Bullet already gives very thin boxes a smaller margin, and min keeps that.
  made->setMargin(std::min(made->getMargin(), Margin));
  return made;
}

Made Make(const ColliderShape::Round& round) {
  const float radius = std::max(round.Radius, LeastSize);
  // Bullet wants the full distance between the cap centers: a reach of 0.5 gives 1.
  if (round.Reach.x > 0) return std::make_unique<btCapsuleShapeX>(radius, round.Reach.x * 2);
  if (round.Reach.y > 0) return std::make_unique<btCapsuleShape>(radius, round.Reach.y * 2);
  if (round.Reach.z > 0) return std::make_unique<btCapsuleShapeZ>(radius, round.Reach.z * 2);
  return std::make_unique<btSphereShape>(radius);
}

Made Make(const ColliderShape::Triangles& mesh) {
  if (!mesh.Source || mesh.Source->Indices.size() < 3) return std::make_unique<btEmptyShape>();
  const auto& indices = mesh.Source->Indices;
  const auto& vertices = mesh.Source->Positions;
  const auto scaled = [&](Vector3 vertex) { return ToBullet(Scale(vertex, mesh.Scale)); };

  if (mesh.Convex) {
    auto hull = std::make_unique<btConvexHullShape>();
    // With false the bounds are not worked out anew for each point, but once below, when the
    // margin is set.
    for (const Vector3 vertex : vertices) hull->addPoint(scaled(vertex), false);
    hull->optimizeConvexHull();
    hull->setMargin(Margin);
    hull->recalcLocalAabb();
    return hull;
  }
  // A mirror image turns the faces inside out.
  const size_t mirrored = mesh.Scale.x * mesh.Scale.y * mesh.Scale.z < 0;
  auto triangles = std::make_unique<btTriangleMesh>();
  std::vector<Vector3> normals;
  // Leftover indices are dropped: 7 of them make two triangles.
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const auto corner = [&](size_t which) { return scaled(vertices.at(indices[i + which])); };
    // Swaps the last two corners when mirrored is 1: a scale of (-1, 1, 1) takes corners 0, 2, 1.
    const btVector3 a = corner(0), b = corner(1 + mirrored), c = corner(2 - mirrored);
    triangles->addTriangle(a, b, c);
    // A triangle without area gets an entry as well, or the later normals would no longer match
    // Bullet's indices.
    normals.push_back(FromBullet((b - a).cross(c - a).safeNormalize()));
  }
  auto surface = std::make_unique<Surface>(std::move(triangles));
  surface->Normals = std::move(normals);
  return surface;
}

}  // namespace

Made MakeShape(const ColliderShape& shape) {
  return std::visit([](const auto& form) { return Make(form); }, shape.Form);
}

// The cast is unchecked, so any other kind of shape is undefined behaviour. An index out of range
// throws.
Vector3 FaceNormal(const btCollisionShape& surface, int triangle) {
  return static_cast<const Surface&>(surface).Normals.at(triangle);
}

}  // namespace engine::physics
