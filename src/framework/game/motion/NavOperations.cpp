/*
 * Tests and draws places on the navigation mesh, and switches agents and behaviour trees off or
 * on. A vector that is not finite means that no place was found: IsPointCircleOnNavMesh reads it
 * that way, and DrawPlace, the retry loop behind RandomPoint, draws again on it.
 */
#include "framework/game/motion/NavOperations.h"

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMesh.h"

using namespace engine;

namespace ExtensionMethods {
namespace {

constexpr int MostDraws = 30;

}  // namespace

bool DrawPlace(Vector3& result, const std::function<Vector3()>& draw) {
  for (int attempt = 0; attempt < MostDraws; ++attempt) {
    if ((result = draw()).IsFinite()) return true;
  }
  // The loop leaves the last failed draw in `result`; zero keeps that from reaching the caller.
  result = Vector3::Zero;
  return false;
}

bool IsPointOnNavMesh(Vector3 point) { return IsPointCircleOnNavMesh(point, 0.3f); }

bool IsPointCircleOnNavMesh(Vector3 point, float radius) {
  return radius <= 2.5f && NavMesh::SamplePosition(point.WithY(0), radius).IsFinite();
}

bool RandomPoint(Vector3 center, float range, Vector3& result) {
  // The direction is drawn in all three dimensions, so a draw may land far above or below the mesh
  // and miss. With a `range` of 10, a hit lies between 9 and 11 from the centre.
  return DrawPlace(result, [&] { return NavMesh::SamplePosition(center + Random::OnUnitSphere() * range, 1); });
}

Vector3 GetNavMeshRandomPos(Ref<SceneObject>) {
  const NavTriangulation mesh = NavMesh::Triangulate();
  // The bound leaves room for two more corners: of 12 indices, `start` is at most 9, and the last
  // one read is 11.
  const int start = Random::Range(0, static_cast<int>(mesh.Indices.size()) - 3);
  const auto corner = [&](int offset) { return mesh.Vertices.at(mesh.Indices.at(start + offset)); };
  const Vector3 onEdge = Lerp(corner(0), corner(1), Random::Value());
  return Lerp(onEdge, corner(2), Random::Value());
}

void StopAgent(Ref<NavAgent> agent) { agent->SetEnabled(false); }

void StartAgent(Ref<NavAgent> agent, Vector3 destination) {
  if (agent->Enabled()) return;
  agent->SetEnabled(true);
  agent->SetDestination(destination);
}

void PauseBehaviorTree(Ref<BehaviorTree> tree) {
  if (tree) tree->Pause();
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<&IsPointOnNavMesh, &IsPointCircleOnNavMesh, &RandomPoint, &GetNavMeshRandomPos, &StopAgent,
                  &StartAgent, &PauseBehaviorTree>();
}

}  // namespace ExtensionMethods
