/*
 * Answers questions about a built navigation mesh through one Detour query object. Nearest and
 * Locate turn a point into a Place, a polygon with a position on it, and Raycast, Slide and
 * FindPath start from such a Place. These three write the polygons they cross into the shared
 * buffer visited_, which is why they are not const and cannot run side by side on one Surface.
 * OnLastVisited then reads the end of that buffer to set a result on the ground, so it must follow
 * its query directly.
 */
#include "engine/navigation/surface/Surface.h"

#include <DetourNavMeshBuilder.h>

namespace engine::navigation {
namespace {

static_assert(sizeof(Vector3) == 3 * sizeof(float), "Detour takes vectors as arrays");

// Keeps the search box finite when a caller passes an unlimited distance.
constexpr float Farthest = 1e6f;
// A point on the very edge is on the mesh, whichever way it was rounded.
constexpr float EdgeTolerance = 1e-3f;

}  // namespace

Surface::Surface(dtNavMeshCreateParams& polygons, const NavSettings& settings)
    : visited_(MostNodes), corners_(MostNodes) {
  const float aside = std::max(1.0f, 2 * settings.AgentRadius);
  // How far Locate looks: sideways at least 1, or the agent's width if that is more, so a radius
  // of 0.8 gives 1.6; up and down by its height.
  reach_ = {aside, settings.AgentHeight, aside};
  unsigned char* data = nullptr;
  int size = 0;
  // Once init succeeds the mesh owns the data and frees it. Until then it belongs to this
  // constructor, which therefore releases it before throwing; null is fine there.
  if (!dtCreateNavMeshData(&polygons, &data, &size) || dtStatusFailed(mesh_.init(data, size, DT_TILE_FREE_DATA))) {
    dtFree(data);
    throw std::runtime_error("the navigation mesh has too many polygons");
  }
  // The query keeps the address of mesh_, so a Surface has to stay where it was constructed.
  if (dtStatusFailed(query_.init(&mesh_, MostNodes))) throw std::bad_alloc();
}

std::optional<Place> Surface::NearestAround(Vector3 point, Vector3 extents) const {
  Place place;
  // The extents are half sizes. Polygon stays 0, which is no valid reference, when nothing is
  // found.
  query_.findNearestPoly(&point.x, &extents.x, &filter_, &place.Polygon, &place.Position.x);
  return place.Polygon ? std::optional(place) : std::nullopt;
}

std::optional<Place> Surface::Nearest(Vector3 point, float maxDistance) const {
  const std::optional<Place> place = NearestAround(point, Vector3::One * std::min(maxDistance, Farthest));
  // The box reaches further at its corners than the distance allows: for 2, a place off by 1.5
  // along both x and z is in the box but 2.12 away, and is refused.
  return place && Distance(place->Position, point) <= maxDistance + EdgeTolerance ? place : std::nullopt;
}

std::optional<Place> Surface::Locate(Vector3 point) const {
  const std::optional<Place> place = NearestAround(point, reach_);
  if (!place) return std::nullopt;
  const Vector3 offset = place->Position - point;
  // Detour picks polygons whose bounds touch the box, so the nearest point on one may still lie
  // outside it. Sideways the limit is a circle, not a square.
  return offset.XZ().Magnitude() <= reach_.x && std::abs(offset.y) <= reach_.y ? place : std::nullopt;
}

Vector3 Surface::OnLastVisited(Vector3 point, int visitedCount) const {
  Vector3 closest = point;
  // Detour's rays and slides do not follow the detailed heights, so the height is looked up on the
  // last polygon. With none visited the point keeps its own.
  if (visitedCount > 0) query_.closestPointOnPoly(visited_[visitedCount - 1], &point.x, &closest.x, nullptr);
  return point.WithY(closest.y);
}

std::optional<NavHit> Surface::Raycast(const Place& from, Vector3 to) {
  // From a polygon's very edge a ray may miss it, or count as leaving it, so it starts a hair's breadth further in.
  const dtMeshTile* tile = nullptr;
  const dtPoly* polygon = nullptr;
  // The unchecked lookup needs a reference that came from this same mesh.
  mesh_.getTileAndPolyByRefUnsafe(from.Polygon, &tile, &polygon);
  Vector3 sum;
  for (const int index : std::span(polygon->verts, polygon->vertCount)) {
    sum += {tile->verts[index * 3], tile->verts[index * 3 + 1], tile->verts[index * 3 + 2]};
  }
  // Polygons are convex, so the mean of the corners lies inside and the step towards it cannot
  // leave the polygon.
  const Vector3 start = MoveTowards(from.Position, sum / polygon->vertCount, EdgeTolerance);

  float share = 0;
  int count = 0;
  NavHit hit;
  query_.raycast(from.Polygon, &start.x, &to.x, &filter_, &share, &hit.Normal.x, visited_.data(), &count, MostNodes);
  // Detour gives a huge share when nothing stops the ray. Otherwise it is a fraction: 0.25 of a
  // ray 8 long is a hit 2 from the start.
  if (share >= 1) return std::nullopt;
  hit.Position = OnLastVisited(Lerp(start, to, share), count);
  hit.Distance = Distance(from.Position, hit.Position);
  return hit;
}

Vector3 Surface::Slide(const Place& from, Vector3 to) {
  Vector3 end = from.Position;
  int count = 0;
  query_.moveAlongSurface(from.Polygon, &from.Position.x, &to.x, &filter_, &end.x, visited_.data(), &count, MostNodes);
  return OnLastVisited(end, count);
}

NavPath Surface::FindPath(const Place& from, const Place& to) {
  int count = 0;
  query_.findPath(from.Polygon, to.Polygon, &from.Position.x, &to.Position.x, &filter_, visited_.data(), &count,
                  MostNodes);
  if (count == 0) return {};

  // When the goal cannot be reached, Detour gives the way to the polygon it found nearest to it.
  // The path then ends at that polygon's closest point to the goal.
  const bool isComplete = visited_[count - 1] == to.Polygon;
  Vector3 end = to.Position;
  if (!isComplete) query_.closestPointOnPoly(visited_[count - 1], &to.Position.x, &end.x, nullptr);
  int cornerCount = 0;
  query_.findStraightPath(&from.Position.x, &end.x, visited_.data(), count, &corners_[0].x, nullptr, nullptr,
                          &cornerCount, MostNodes);
  return {isComplete ? NavPathStatus::Complete : NavPathStatus::Partial,
          {corners_.begin(), corners_.begin() + cornerCount}};
}

void Surface::AddTrianglesTo(NavTriangulation& triangles) const {
  // The constructor makes a mesh of a single tile, so tile 0 is all of it.
  const dtMeshTile& tile = *mesh_.getTile(0);
  const int first = static_cast<int>(triangles.Vertices.size());
  for (int i = 0; i < tile.header->vertCount * 3; i += 3) {
    triangles.Vertices.push_back({tile.verts[i], tile.verts[i + 1], tile.verts[i + 2]});
  }
  for (const dtPoly& polygon : std::span(tile.polys, tile.header->polyCount)) {
    // Each polygon becomes a fan around its corner 0: five corners give 0 1 2, 0 2 3 and 0 3 4.
    // Adding first keeps the indices right behind vertices that were there before.
    for (int i = 2; i < polygon.vertCount; ++i) {
      for (const int corner : {0, i - 1, i}) triangles.Indices.push_back(first + polygon.verts[corner]);
    }
  }
}

}  // namespace engine::navigation
