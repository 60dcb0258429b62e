#pragma once
// Rays that look for walls, obstacles and actors. A caller that wants only near hits should say so: among thousands of
// bullets a short ray is far cheaper.
#include "battle/core/BattleEnums.h"
#include "engine/base/async/Task.h"
#include "engine/physics/Physics.h"

class AIActor;

namespace GameHelper {

using OptionalHit = std::optional<engine::RaycastHit>;

// The layers on which objects of these kinds may be: for walls, obstacles and actors, all but the bullets'.
engine::LayerMask LayersOf(std::span<const ObjectType> kinds);

// The hits of `count` parallel rays that are spread over `width`. An object is listed once for each ray.
std::vector<engine::RaycastHit> RaycastAll(engine::Ray ray, bool bOrderByDistance, float width, int count,
                                           float maxDistance = engine::Physics::Unlimited,
                                           engine::LayerMask layers = engine::LayerMask::All);
// Moved sideways.
engine::Ray MoveRayXZ(engine::Ray ray, float dis);

// Whether the very first thing within `mD` is of one of these kinds. Bullets count only where they are asked for.
bool RayCast(engine::Vector3 ori, engine::Vector3 dir, float mD, const std::vector<ObjectType>& types);
// The nearest of these kinds that such a fan hits.
OptionalHit CheckRaycast(engine::Vector3 ori, engine::Vector3 dir, const std::vector<ObjectType>& targetObjectTypes,
                         float rayWidth, int ratCount, float maxDistance = engine::Physics::Unlimited);
// The nearest wall, or the nearest wall or obstacle.
OptionalHit CheckCollider(engine::Vector3 ori, engine::Vector3 dir, float rayWidth, bool isOnlyGroundBox, int ratCount,
                          float maxDistance = engine::Physics::Unlimited);
// One ray ahead at that height; the width has no effect.
OptionalHit CheckCollider(engine::Ref<engine::Transform> transform, float rayWidth, float rayHeight,
                          bool isOnlyGroundBox, float maxDistance = engine::Physics::Unlimited);
// One ray, among as many of its nearest hits as fit into `hits`. It allocates nothing; width and count have no effect.
OptionalHit CheckColliderWithHits(std::span<engine::RaycastHit> hits, engine::Vector3 ori, engine::Vector3 dir,
                                  float rayWidth, bool isOnlyGroundBox, int ratCount,
                                  float maxDistance = engine::Physics::Unlimited);
// Whether one of `count` rays down onto a circle around it meets one of these kinds first.
bool CircleRayCheck(engine::Ref<engine::Transform> transform, float radius, int count,
                    const std::vector<ObjectType>& checkTypes);
// The monsters on a line, each once.
std::vector<engine::Ref<AIActor>> GetPlayerLineEnemy(float distance, engine::Vector3 ori, engine::Vector3 dir);

// A wall or an obstacle.
bool HitCollider(const engine::RaycastHit& hit);
bool HitPlayer(const engine::RaycastHit& hit);
bool HitEnemy(const engine::RaycastHit& hit);

// Whether it overlaps an obstacle's box. The answer takes about two frames.
engine::Task<bool> IsTargetInColliderZone(engine::Bounds target);

}  // namespace GameHelper
