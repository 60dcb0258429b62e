/*
 * Times a complete path across a floor with 50 obstacles, through NavMesh::CalculatePath and
 * through direct Detour queries on the same polygons. The random seed is fixed, so each run draws
 * from the same sequence. Every trip is first checked to have equally many corners both ways, and
 * only then are the two timed.
 */
#include <random>

#include "Bench.h"
#include "engine/navigation/NavMeshData.h"
#include "engine/navigation/surface/Surface.h"
#include "engine/render/meshes/Mesh.h"
#include "support/Sandbox.h"

using namespace engine;

namespace {

using Trip = std::pair<Vector3, Vector3>;

NavSource Block(Vector3 center, Vector3 size, float turn = 0) {
  return NavSource::FromMesh(*Mesh::Of(MeshShape::Box), Matrix4::Compose(center, Quaternion::Euler(0, turn, 0), size));
}

// The number of corners.
int BarePath(const dtNavMeshQuery& query, const Trip& trip) {
  // Bounds both the polygons of the corridor and the corners of the path; a corner takes three
  // floats.
  constexpr int Most = 256;
  const float reach[] = {1, 2, 1};
  const dtQueryFilter filter;
  dtPolyRef first = 0, last = 0, polygons[Most];
  float from[3], to[3], corners[Most * 3];
  int count = 0, cornerCount = 0;
  // Detour reads three floats from this address, so x, y and z must lie one after the other. The
  // search also gives the nearest point on the mesh, which the calls below use instead of the
  // trip's own.
  query.findNearestPoly(&trip.first.x, reach, &filter, &first, from);
  query.findNearestPoly(&trip.second.x, reach, &filter, &last, to);
  query.findPath(first, last, from, to, &filter, polygons, &count, Most);
  query.findStraightPath(from, to, polygons, count, corners, nullptr, nullptr, &cornerCount, Most);
  return cornerCount;
}

}  // namespace

BENCH(CompletePath) {
  const Sandbox app;
  std::mt19937 random(1);
  // Obstacles reach at most 1.12 from their centre, half the diagonal of 2 by 1, so none goes
  // beyond 18.12. The trips start and end at 19 and are clear of them.
  std::uniform_real_distribution<float> place(-17, 17), turn(0, 90);
  // The floor is 1 thick and centred at -0.5, which puts its top at height 0, where the obstacles
  // stand.
  std::vector<NavSource> sources{Block({0, -0.5f, 0}, {40, 1, 40})};
  for (int i = 0; i < 50; ++i) {
    const Vector3 center{place(random), 1, place(random)};
    sources.push_back(Block(center, {2, 2, 1}, turn(random)));
  }
  const Ref<NavMeshData> data = New<NavMeshData>();
  NavMesh::Add(data);
  data->Build(sources, {{}, {42, 5, 42}});

  dtNavMeshQuery query;
  // 2048 is the most nodes a search may use.
  query.init(&data->Surface()->Polygons(), 2048);
  std::vector<Trip> trips;
  for (int i = 0; i < 64; ++i) {
    const Trip& trip = trips.emplace_back(Trip{{place(random), 0, -19}, {place(random), 0, 19}});
    const NavPath path = NavMesh::CalculatePath(trip.first, trip.second);
    if (!path.IsComplete() || std::ssize(path.Corners) != BarePath(query, trip)) throw std::logic_error("paths differ");
  }

  const auto [ours, bare] = bench::Measure({[&] {
                                             for (const auto& [from, to] : trips)
                                               bench::DoNotOptimize(NavMesh::CalculatePath(from, to));
                                           }},
                                           {[&] {
                                             for (const Trip& trip : trips) bench::DoNotOptimize(BarePath(query, trip));
                                           }});
  // A round covers all trips, so dividing by their number gives the time of one path.
  bench::Report("a complete path over 40 x 40 with 50 obstacles", ours / trips.size(), "bare Detour",
                bare / trips.size(), bench::AtMost(1.2));
  // Comes last, because the bare query reads the polygons that belong to this data.
  data->Destroy();
}
