#pragma once
#include <optional>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/math/Vector.h"

namespace engine {

class NavMeshData;

// A partial path ends as near to its goal as one can get.
DESCRIBED_ENUM(NavPathStatus, Complete, Partial, Invalid);

struct NavPath {
  NavPathStatus Status = NavPathStatus::Invalid;
  std::vector<Vector3> Corners;  // on the mesh, from the start to the end, both included

  bool IsComplete() const { return Status == NavPathStatus::Complete; }

  DESCRIBED(NavPath)
};

// Where a straight walk is stopped by the mesh's edge.
struct NavHit {
  Vector3 Position;
  Vector3 Normal;  // level, and into the mesh
  float Distance = 0;

  DESCRIBED(NavHit)
};

struct NavTriangulation {
  std::vector<Vector3> Vertices;
  std::vector<int> Indices;  // three for each triangle

  DESCRIBED(NavTriangulation)
};

// The places where an agent's centre can stand: all meshes that were added. No path leads from one to another.
//
// The mesh keeps an agent's radius away from walls, so a point that is meant to be on it often is not quite. Paths and
// rays take the nearest place within reach for it: the agent's height up or down, and its width, at least 1, aside.
// A point that is not finite is refused with an error, and gives what a point far from any mesh gives.
namespace NavMesh {

// Queries see the mesh from now on, and each later build of it, until it is removed or destroyed.
void Add(Ref<NavMeshData> data);
void Remove(Ref<NavMeshData> data);

// The nearest place within that distance, or Vector3::Infinite.
Vector3 SamplePosition(Vector3 point, float maxDistance);
// The nearest place within reach, or Vector3::Infinite.
Vector3 Locate(Vector3 point);
// Nothing when the way is free. Out of reach of the mesh, the walk is stopped at `from`.
std::optional<NavHit> Raycast(Vector3 from, Vector3 to);
// Where a short step ends, sliding along the edges; Vector3::Infinite when it starts out of reach.
Vector3 Slide(Vector3 from, Vector3 to);
// Invalid when one of the two is out of reach.
NavPath CalculatePath(Vector3 from, Vector3 to);
NavTriangulation Triangulate();

// Differs from its last value when a mesh was added, removed or rebuilt.
int Version();

}  // namespace NavMesh

namespace detail {
void NoteNavMeshChange();
}

}  // namespace engine
