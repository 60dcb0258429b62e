/*
 * Answers questions about the navigation meshes that were added. A query looks for the nearest
 * place on any of their surfaces, and the surface that has it then does the ray, slide or path
 * alone. Adding, removing and rebuilding raise one version number, by which an agent sees that its
 * path may be out of date.
 */
#include "engine/navigation/NavMesh.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavMeshData.h"
#include "engine/navigation/surface/Surface.h"
#include "engine/scene/Application.h"

namespace engine {
namespace {

using navigation::Place;
using navigation::Surface;

// An entry can become null. Queries skip it, and the next Add erases it.
std::vector<Ref<NavMeshData>> added;
int version = 0;

// Without a find, On is null and the place is infinitely far. Any real place is nearer, and the
// position can be returned as it is for "out of reach".
struct Found {
  Surface* On = nullptr;
  Place At{0, Vector3::Infinite};
};

// The second point defaults to zero, which passes, so queries about a single point leave it out.
bool AreFinite(Vector3 a, Vector3 b = {}) {
  if (a.IsFinite() && b.IsFinite()) return true;
  Log::Error("The navigation mesh was asked about a point that is not finite");
  return false;
}

template <class F>
Found NearestOfAll(Vector3 point, F find) {
  Found best;
  for (const Ref<NavMeshData>& data : added) {
    Surface* surface = data ? data->Surface() : nullptr;
    const std::optional<Place> place = surface ? find(*surface) : std::nullopt;
    // Of two places equally near, the one on the mesh added earlier stays.
    if (place && (place->Position - point).SqrMagnitude() < (best.At.Position - point).SqrMagnitude()) {
      best = {surface, *place};
    }
  }
  return best;
}

Found WithinReach(Vector3 from, Vector3 to = {}) {
  if (!AreFinite(from, to)) return {};
  return NearestOfAll(from, [&](Surface& surface) { return surface.Locate(from); });
}

}  // namespace

void NavMesh::Add(Ref<NavMeshData> data) {
  if (!data) return Log::Error("There is no navigation mesh to add");
  // A mesh that is added again moves to the end instead of being listed twice, so one Remove is
  // enough.
  std::erase_if(added, [&](const Ref<NavMeshData>& other) { return !other || other == data; });
  added.push_back(data);
  ++version;
}

void NavMesh::Remove(Ref<NavMeshData> data) {
  if (std::erase(added, data) > 0) ++version;
}

Vector3 NavMesh::SamplePosition(Vector3 point, float maxDistance) {
  if (!AreFinite(point)) return Vector3::Infinite;
  // Written this way round so that NaN, which fails every comparison, is refused too.
  if (!(maxDistance >= 0)) {
    Log::Error("The navigation mesh cannot be searched within a distance of {0}", maxDistance);
    return Vector3::Infinite;
  }
  return NearestOfAll(point, [&](Surface& surface) { return surface.Nearest(point, maxDistance); }).At.Position;
}

Vector3 NavMesh::Locate(Vector3 point) { return WithinReach(point).At.Position; }

std::optional<NavHit> NavMesh::Raycast(Vector3 from, Vector3 to) {
  const Found start = WithinReach(from, to);
  return start.On ? start.On->Raycast(start.At, to) : NavHit{from};
}

Vector3 NavMesh::Slide(Vector3 from, Vector3 to) {
  const Found start = WithinReach(from, to);
  return start.On ? start.On->Slide(start.At, to) : Vector3::Infinite;
}

NavPath NavMesh::CalculatePath(Vector3 from, Vector3 to) {
  const Found start = WithinReach(from, to);
  // The goal is looked up on the start's surface alone. A goal that only another mesh can reach
  // gives an invalid path.
  const std::optional<Place> goal = start.On ? start.On->Locate(to) : std::nullopt;
  return goal ? start.On->FindPath(start.At, *goal) : NavPath{};
}

NavTriangulation NavMesh::Triangulate() {
  NavTriangulation triangles;
  for (const Ref<NavMeshData>& data : added) {
    if (data && data->Surface()) data->Surface()->AddTrianglesTo(triangles);
  }
  return triangles;
}

int NavMesh::Version() { return version; }

// NavMeshData calls this whenever its surface is replaced, even if that mesh is not added; agents
// then merely search their paths again.
void detail::NoteNavMeshChange() { ++version; }

// The list is static and would otherwise keep its references beyond the engine's shutdown.
AT_STAGE(ForgetNavMeshes, Stage::EngineShutdown) { added.clear(); }

DESCRIBE(NavPath) { type.Fields<&NavPath::Status, &NavPath::Corners>().Properties<&NavPath::IsComplete>(); }
DESCRIBE(NavHit) { type.Fields<&NavHit::Position, &NavHit::Normal, &NavHit::Distance>(); }
DESCRIBE(NavTriangulation) { type.Fields<&NavTriangulation::Vertices, &NavTriangulation::Indices>(); }

DESCRIBE_NAMESPACE(engine::NavMesh) {
  using namespace NavMesh;
  type.Methods<&Add, &Remove, &SamplePosition, &Locate, &Raycast, &Slide, &CalculatePath, &Triangulate>();
}

}  // namespace engine
