#pragma once
// Only engine/navigation includes the headers of this folder.
#include <DetourNavMeshQuery.h>

#include <memory>

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavSettings.h"

struct dtNavMeshCreateParams;

namespace engine::navigation {

struct Place {
  dtPolyRef Polygon = 0;
  Vector3 Position;
};

// A built mesh and the queries on it. It is made on any thread and then used on one.
class Surface {
 public:
  // How many polygons a search can look at, and so the most that a path crosses.
  static constexpr int MostNodes = 8192;

  // Throws std::runtime_error.
  Surface(dtNavMeshCreateParams& polygons, const NavSettings& settings);

  std::optional<Place> Nearest(Vector3 point, float maxDistance) const;
  std::optional<Place> Locate(Vector3 point) const;
  std::optional<NavHit> Raycast(const Place& from, Vector3 to);
  Vector3 Slide(const Place& from, Vector3 to);
  NavPath FindPath(const Place& from, const Place& to);
  void AddTrianglesTo(NavTriangulation& triangles) const;

  const dtNavMesh& Polygons() const { return mesh_; }

 private:
  std::optional<Place> NearestAround(Vector3 point, Vector3 extents) const;
  // `point` at the height of the last polygon that a query went through.
  Vector3 OnLastVisited(Vector3 point, int visitedCount) const;

  dtNavMesh mesh_;
  dtNavMeshQuery query_;
  dtQueryFilter filter_;
  Vector3 reach_;
  std::vector<dtPolyRef> visited_;
  std::vector<Vector3> corners_;
};

}  // namespace engine::navigation
