#pragma once
#include <vector>

#include "engine/base/math/Matrix.h"
#include "engine/scene/Component.h"

namespace engine {

class Mesh;

// Triangles in the world that a mesh is built from. A convex source is solid: nothing is walkable inside it.
struct NavSource {
  std::vector<Vector3> Vertices;
  std::vector<int> Indices;  // three for each triangle, clockwise from its front
  bool Walkable = true;      // otherwise it is only in the way

  static NavSource FromMesh(const Mesh& mesh, const Matrix4& toWorld);
  static NavSource FromCollider(const Collider& collider);

  bool operator==(const NavSource&) const = default;

  DESCRIBED(NavSource)
};

// Marks its object as something to build the navigation mesh from: the mesh it shows or, when it shows none, its
// enabled colliders that are no triggers.
class NavSourceMarker : public Component {
 public:
  bool Walkable = true;
  bool UseColliders = false;  // also when it shows a mesh

  // Of all enabled markers, as their objects stand now.
  static std::vector<NavSource> Collect();

 private:
  void AddSourcesTo(std::vector<NavSource>& sources) const;

  DESCRIBED(NavSourceMarker)
};

}  // namespace engine
