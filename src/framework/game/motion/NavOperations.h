#pragma once
// Finding places to walk to, and halting those who walk.
#include "engine/base/Ref.h"
#include "engine/base/math/Vector.h"

namespace engine {
class BehaviorTree;
class NavAgent;
class SceneObject;
}  // namespace engine

namespace ExtensionMethods {

// Whether the mesh comes within 0.3 of the point, or within `radius`, which is never so above 2.5. Both take y as 0.
bool IsPointOnNavMesh(engine::Vector3 point);
bool IsPointCircleOnNavMesh(engine::Vector3 point, float radius);

// Draws until `draw` gives a finite place. Like the next one, it gives false and zero after 30 draws in vain.
bool DrawPlace(engine::Vector3& result, const std::function<engine::Vector3()>& draw);
// A place of the mesh about `range` away.
bool RandomPoint(engine::Vector3 center, float range, engine::Vector3& result);
// Between three corners of the mesh that may belong to two triangles, so it can lie off the mesh. Throws without a
// mesh.
engine::Vector3 GetNavMeshRandomPos(engine::Ref<engine::SceneObject> unused = nullptr);

void StopAgent(engine::Ref<engine::NavAgent> agent);
// An agent that is enabled already keeps its way.
void StartAgent(engine::Ref<engine::NavAgent> agent, engine::Vector3 destination);
// Ignores a missing tree.
void PauseBehaviorTree(engine::Ref<engine::BehaviorTree> tree);

}  // namespace ExtensionMethods
