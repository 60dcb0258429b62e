/*
 * Finds out what lies along a ray, under a circle or inside a box, judged by the kind that an
 * object's tag gives. The fan probes gather hits through RaycastAll and let FirstOf pick the first
 * of a wanted kind, so other things in between do not block them; RayCast looks at the first hit
 * alone, so there they do. LayersOf narrows the layers for both. IsTargetInColliderZone casts
 * nothing and instead waits for the obstacle pool of ObjFilterSystem.
 */
#include "battle/flow/queries/Probes.h"

#include "battle/actors/AIActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/ObjFilterSystem.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

namespace GameHelper {
namespace {

using Kinds = std::span<const ObjectType>;

constexpr ObjectType Walls[] = {ObjectType::GroundBox};
constexpr ObjectType WallsAndObstacles[] = {ObjectType::GroundBox, ObjectType::Collider};
// The kinds for which LayersOf skips the Bullets layer. A kind whose objects lie on that layer
// must not be added, or probes would miss them.
constexpr ObjectType Bodies[] = {ObjectType::GroundBox, ObjectType::Collider, ObjectType::Player, ObjectType::Enemy};
constexpr float CircleProbeHeight = 3;

bool Holds(Kinds kinds, ObjectType kind) { return std::ranges::find(kinds, kind) != kinds.end(); }
ObjectType KindOf(const RaycastHit& hit) { return ExtensionMethods::GetTagType(hit.Owner().Tag()); }
Kinds Barriers(bool isOnlyGroundBox) { return isOnlyGroundBox ? Kinds(Walls) : Kinds(WallsAndObstacles); }

// Takes the hits in the order given, so the result is the nearest only if they come sorted by
// distance.
OptionalHit FirstOf(std::span<const RaycastHit> hits, Kinds kinds) {
  const auto found = std::ranges::find_if(hits, [&](const RaycastHit& hit) { return Holds(kinds, KindOf(hit)); });
  return found == hits.end() ? OptionalHit() : *found;
}

OptionalHit NearestInFan(Ray ray, Kinds kinds, float width, int count, float maxDistance) {
  // The sorting matters for a fan, whose hits are otherwise listed ray by ray.
  return FirstOf(RaycastAll(ray, true, width, count, maxDistance, LayersOf(kinds)), kinds);
}

// A script's buffer says only how many hits count.
OptionalHit CheckColliderWithList(std::vector<RaycastHit> hits, Vector3 ori, Vector3 dir, float rayWidth,
                                  bool isOnlyGroundBox, int ratCount) {
  // The vector is a copy, so the hits written into it do not reach the script.
  return CheckColliderWithHits(hits, ori, dir, rayWidth, isOnlyGroundBox, ratCount);
}

}  // namespace

LayerMask LayersOf(Kinds kinds) {
  static const LayerMask allButBullets = ~LayerMask::Of({"Bullets"});
  // One kind outside Bodies is enough to search all layers. An empty list passes all_of and
  // therefore leaves out bullets.
  return std::ranges::all_of(kinds, std::bind_front(Holds, Kinds(Bodies))) ? allButBullets : LayerMask::All;
}

std::vector<RaycastHit> RaycastAll(Ray ray, bool bOrderByDistance, float width, int count, float maxDistance,
                                   LayerMask layers) {
  // Also keeps the division by count - 1 below from dividing by zero. On this path
  // bOrderByDistance has no effect: the order is the one Physics::RaycastAll gives.
  if (width <= 0 || count <= 1) return Physics::RaycastAll(ray, maxDistance, layers);
  const Ray first = MoveRayXZ(ray, -width / 2);
  // The rays spread evenly over the width, both edges included: width 2 with 5 rays gives a gap of
  // 0.5 and offsets -1, -0.5, 0, 0.5 and 1. An object struck by several rays is listed once for
  // each.
  const float gap = width / static_cast<float>(count - 1);
  std::vector<RaycastHit> hits;
  for (int index = 0; index < count; ++index) {
    std::ranges::copy(Physics::RaycastAll(MoveRayXZ(first, gap * static_cast<float>(index)), maxDistance, layers),
                      std::back_inserter(hits));
  }
  if (bOrderByDistance) std::ranges::stable_sort(hits, {}, &RaycastHit::Distance);
  return hits;
}

Ray MoveRayXZ(Ray ray, float dis) {
  // A level direction at right angles to the ray; for a ray along +z it is +x. A vertical ray
  // makes the cross product zero, and then the shift goes along Vector3::Right.
  const Vector3 side = Cross(Vector3::Up, ray.Direction).Normalized();
  return {ray.Origin + (side == Vector3::Zero ? Vector3::Right : side) * dis, ray.Direction};
}

bool RayCast(Vector3 ori, Vector3 dir, float mD, const std::vector<ObjectType>& types) {
  const OptionalHit hit = Physics::Raycast({ori, dir}, mD, LayersOf(types));
  // Something of another kind in front makes this false, even if a wanted object stands behind it.
  return hit && Holds(types, KindOf(*hit));
}

OptionalHit CheckRaycast(Vector3 ori, Vector3 dir, const std::vector<ObjectType>& targetObjectTypes, float rayWidth,
                         int ratCount, float maxDistance) {
  return NearestInFan({ori, dir}, targetObjectTypes, rayWidth, ratCount, maxDistance);
}

OptionalHit CheckCollider(Vector3 ori, Vector3 dir, float rayWidth, bool isOnlyGroundBox, int ratCount,
                          float maxDistance) {
  return NearestInFan({ori, dir}, Barriers(isOnlyGroundBox), rayWidth, ratCount, maxDistance);
}

OptionalHit CheckCollider(Ref<Transform> transform, float rayWidth, float rayHeight, bool isOnlyGroundBox,
                          float maxDistance) {
  // rayHeight replaces the transform's height and is not added to it. As the count is 1, a single
  // ray is cast and rayWidth has no effect.
  return CheckCollider(transform->Position().WithY(rayHeight), transform->Forward(), rayWidth, isOnlyGroundBox, 1,
                       maxDistance);
}

// The width and the ray count are accepted but unused: one ray is cast, and the size of the buffer
// limits how many hits it can record.
OptionalHit CheckColliderWithHits(std::span<RaycastHit> hits, Vector3 ori, Vector3 dir, float, bool isOnlyGroundBox,
                                  int, float maxDistance) {
  const Kinds kinds = Barriers(isOnlyGroundBox);
  // RaycastInto returns how many hits it wrote. Entries behind them may be left from an earlier
  // cast, so only the front part is searched.
  return FirstOf(hits.first(Physics::RaycastInto({ori, dir}, hits, maxDistance, LayersOf(kinds))), kinds);
}

// Casts downwards from `count` points on a circle that starts in the forward direction, and stops
// at the first match. With a count of 4 the points lie at 0, 90, 180 and 270 degrees; with 0 the
// result is false.
bool CircleRayCheck(Ref<Transform> transform, float radius, int count, const std::vector<ObjectType>& checkTypes) {
  // Flattened and normalized again, so that a tilted transform still gives a level circle of the
  // full radius.
  const Vector3 ahead = transform->Forward().WithY(0).Normalized() * radius;
  const Vector3 above = transform->Position() + Vector3::Up * CircleProbeHeight;
  for (int index = 0; index < count; ++index) {
    const float degrees = 360 / static_cast<float>(count) * static_cast<float>(index);
    const Vector3 origin = above + Quaternion::AngleAxis(degrees, Vector3::Up) * ahead;
    if (RayCast(origin, Vector3::Down, Physics::Unlimited, checkTypes)) return true;
  }
  return false;
}

std::vector<Ref<AIActor>> GetPlayerLineEnemy(float distance, Vector3 ori, Vector3 dir) {
  std::vector<Ref<AIActor>> enemies;
  for (const RaycastHit& hit : Physics::RaycastAll({ori, dir}, distance, LayersOf(Bodies))) {
    // The collider may sit on a child of the monster, so the actor is looked for upwards. A
    // monster with several colliders is listed once, and walls do not shield those behind them,
    // because every hit is examined.
    const auto enemy = hit.Owner().GetComponentInParent<AIActor>();
    if (enemy && hit.Distance < distance && std::ranges::count(enemies, enemy) == 0) enemies.push_back(enemy);
  }
  return enemies;
}

bool HitCollider(const RaycastHit& hit) { return Holds(WallsAndObstacles, KindOf(hit)); }
bool HitPlayer(const RaycastHit& hit) { return KindOf(hit) == ObjectType::Player; }
bool HitEnemy(const RaycastHit& hit) { return KindOf(hit) == ObjectType::Enemy; }

Task<bool> IsTargetInColliderZone(Bounds target) {
  const ObjFilterSystem::Tags tags{"Collider"};
  const auto search = BattleUtils::ObjFilter->WholeAction(tags);
  const Optional<ObjFilterSystem::Pool> obstacles = co_await search;
  // The tag list is not empty, so GetAnyPool gives a value here, if perhaps an empty one. Objects
  // may have been destroyed since the search, hence the null test in the loop.
  for (const Ref<SceneObject>& obstacle : *obstacles) {
    // The pool also lists hidden objects, which take up no room.
    if (!obstacle || !obstacle->ActiveInHierarchy()) continue;
    const auto box = obstacle->GetComponent<BoxCollider>();
    if (!box || !box->WorldBounds().Intersects(target)) continue;
    if (BattleUtils::LogHits) Log::Info("子弹与Collider交叉，Collider名字{0}", obstacle->Name());
    co_return true;
  }
  co_return false;
}

DESCRIBE_NAMESPACE(GameHelper) {
  // Default arguments are not part of a function's address, so scripts get them from here. They
  // must stay in step with the declarations.
  const Value unlimited = Physics::Unlimited;
  type.Methods<&MoveRayXZ, &RayCast, &CircleRayCheck, &GetPlayerLineEnemy, &HitCollider, &HitPlayer, &HitEnemy,
               &IsTargetInColliderZone>();
  type.Methods<&RaycastAll>().Defaults({unlimited, LayerMask::All});
  type.Methods<&CheckRaycast>().Defaults({unlimited});
  type.Methods<Overload<OptionalHit(Vector3, Vector3, float, bool, int, float)>(&CheckCollider)>().Defaults(
      {unlimited});
  type.Methods<Overload<OptionalHit(Ref<Transform>, float, float, bool, float)>(&CheckCollider)>().Defaults(
      {unlimited});
  // Scripts get the wrapper that takes a vector, under the name of the function that takes a span.
  type.Method<&CheckColliderWithList>("CheckColliderWithHits");
}

}  // namespace GameHelper
