#pragma once
#include "engine/physics/Collider.h"

namespace engine {

// A mesh's triangles, as they are when the mesh is set. They are a surface with no inside, which rays hit from the
// front only and other such surfaces not at all; triggers and moving bodies want the convex form, the mesh's hull.
class MeshCollider : public Collider {
 public:
  Ref<Mesh> SharedMesh() const { return mesh_; }
  void SetSharedMesh(Ref<Mesh> mesh) { Reshape(mesh_, mesh); }
  bool Convex() const { return convex_; }
  void SetConvex(bool convex) { Reshape(convex_, convex); }

 private:
  ColliderShape ShapeAt(Vector3 scale) const override { return {ColliderShape::Triangles{mesh_, scale, convex_}}; }
  bool HasSoundSize() const override { return true; }

  Ref<Mesh> mesh_;
  bool convex_ = false;

  DESCRIBED(MeshCollider)
};

}  // namespace engine
