/*
 * Moves a monster in straight legs that reflect off walls. Walk turns it, probes ahead and passes
 * each leg to Go, which the two kinds of walk supply: NavWander orders the mover, NavDisperse
 * tweens the transform. The end callback of one leg starts the next, and the caller's own callback
 * runs after the last. NavWander can first play a walk through with EndOf to see where it would
 * end, so EndOf and Walk must treat walls alike.
 */
#include "battle/ai/movement/Roaming.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/values/Chance.h"

using namespace engine;

namespace {

constexpr float RayHeight = 0.2f;
constexpr int BoundedTries = 7;
constexpr float HomewardAngle = 45;
// Bounds the simulated walk in EndOf, where legs without Clearance might hardly get shorter.
constexpr int MostBounces = 100;

}  // namespace

// What is left after the wall is cut by Clearance as well: a leg of 8 with a wall at 3 and a
// clearance of 1 goes on for 4. If no more than the clearance remains, the walk ends at the wall.
std::optional<BouncingWalk::Leg> BouncingWalk::Leg::Beyond(float distance, Vector3 normal) const {
  if (Clearance >= Length - distance) return std::nullopt;
  return Leg{Reflect(Direction, normal).Normalized(), Length - distance - Clearance, Clearance};
}

float BouncingWalk::DrawDistance() const { return Random::Range(*minDistance, *maxDistance); }

void BouncingWalk::Walk(Leg leg, Callback<> onEnd) {
  // Turning comes first because the probe gets no direction but the transform's.
  Face(leg.Direction);
  const GameHelper::OptionalHit wall = GameHelper::CheckCollider(GetTransform(), 1, RayHeight, false, leg.Length);
  if (!wall || wall->Distance >= leg.Length) return Go(leg.Direction, leg.Length, onEnd);
  const std::optional<Leg> next = leg.Beyond(wall->Distance, wall->Normal);
  // onEnd is passed down the chain instead of being called per leg, so it marks the end of the
  // whole walk.
  Go(leg.Direction, wall->Distance, next ? Guarded([this, next, onEnd] { Walk(*next, onEnd); }) : onEnd);
}

void NavWander::Begin() {
  if (!Monster()) return;
  HaltAgent();
  // A static monster does not walk, and this is not a failure.
  if (Monster()->IsSelfStatic()) return;
  std::optional<Leg> leg = DrawLeg(GameHelper::GetUnitRandomDirXZ());
  if (!leg) return Fail();
  // Only the direction is replaced; the length drawn before stays.
  if (needBound) leg->Direction = BoundedDirection(*leg);
  Walk(*leg, SucceedWhenCalled());
}

void NavWander::End() {
  if (Monster()) Mover().Stop();
}

// On resuming, a new length is drawn in the direction of the latest leg, which may be a reflected
// one. The rest of the interrupted leg is not made up.
void NavWander::OnPause(bool paused) {
  if (paused || Result() != TaskStatus::Running) return;
  if (const std::optional<Leg> leg = DrawLeg(direction_)) Walk(*leg, SucceedWhenCalled());
}

std::optional<BouncingWalk::Leg> NavWander::DrawLeg(Vector3 direction) const {
  const std::optional<float> radius = SizeRadius();
  if (!radius) return std::nullopt;
  // A drawn distance of 5 with a radius of 0.5 and an error of 0.1 leaves a leg of 4.4 with a
  // clearance of 0.6. A distance no greater than that size gives no leg at all.
  const float size = *radius + *monsterRaudisError, distance = DrawDistance();
  if (distance <= size) return std::nullopt;
  return Leg{direction, distance - size, size};
}

Vector3 NavWander::Center() const {
  switch (wanderCenter) {
    case WanderPointType::CreatPos:
      return SpawnPosition();
    case WanderPointType::PlayerPos:
      return PlayerPosition();
    case WanderPointType::MapCenterPos:
      return GameHelper::GetMapCenterPoint(0);
  }
  // Any other choice centres the range on where the monster stands now.
  return Position();
}

Vector3 NavWander::BoundedDirection(Leg leg) const {
  const Vector3 center = Center().WithY(Position().y);
  // The first try uses the direction passed in, and each later one a fresh draw. What counts is
  // where the walk ends after its bounces; it may leave the circle on the way.
  for (int tried = 0; tried < BoundedTries; ++tried, leg.Direction = GameHelper::GetUnitRandomDirXZ()) {
    const Vector3 end = EndOf(leg);
    if (Distance(end.XZ(), center.XZ()) > *wanderRadius) continue;
    if (BattleUtils::LogHits)
      Log::Info("本次游荡中心为{0} 目标点为{1} 处于游荡范围 {2}内，执行移动！", center, end, *wanderRadius);
    return leg.Direction;
  }
  // After the last try it heads for the centre, up to 45 degrees to either side. That end is not
  // tested and may lie outside the circle.
  const Vector3 homeward = FlatDirectionTo(center);
  // Standing on the centre leaves no homeward direction, so the latest draw is taken untested.
  if (homeward == Vector3::Zero) return leg.Direction;
  return Quaternion::AngleAxis(Random::Range(-HomewardAngle, HomewardAngle), Vector3::Up) * homeward;
}

// Follows the legs without moving the monster, using the same Beyond as Walk for the length after
// each wall.
Vector3 NavWander::EndOf(Leg leg) const {
  Vector3 place = Position().WithY(RayHeight);
  for (int bounce = 0; bounce < MostBounces; ++bounce) {
    const GameHelper::OptionalHit wall = GameHelper::CheckCollider(place, leg.Direction, 1, false, 1, leg.Length);
    if (!wall || leg.Length <= wall->Distance) return place + leg.Direction * leg.Length;
    place += leg.Direction * wall->Distance;
    const std::optional<Leg> next = leg.Beyond(wall->Distance, wall->Normal);
    if (!next) break;
    leg = *next;
  }
  return place;
}

void NavWander::Face(Vector3 direction) { GetTransform().SetForward(direction.WithY(Position().y)); }

void NavWander::Go(Vector3 direction, float length, Callback<> onEnd) {
  // Kept for OnPause, which starts again from it.
  direction_ = direction;
  const float speed = Monster()->BattleProperty.MoveSpeed();
  if (speed == 0) {
    Log::Error("怪物{0}移动速度为0，无法执行移动行为 ，请检查！", Monster()->ResId);
    // The callback must still run, or the task would wait for a move that never starts.
    return onEnd();
  }
  const Vector3 target = Position() + direction * length;
  if (!speedCurve && BattleUtils::LogHits) Log::Info("游荡 开始运动 目标位置 {0} 时间 {1}", target, length / speed);
  Mover().Move(target, MoveType::DirectMove, onEnd);
  if (speedCurve) Mover().SetCurve(speedCurve);
}

void NavDisperse::Begin() {
  const std::optional<float> radius = SizeRadius();
  const float distance = DrawDistance();
  // Too short a distance ends the task before any pusher is looked for.
  if (!radius || distance <= *radius) return Fail();
  const Vector3 direction = PushDirection();
  if (direction == Vector3::Zero) return Fail();
  Walk({direction, distance - *radius - *monsterRaudisError, *radius}, SucceedWhenCalled());
}

std::vector<Ref<SceneObject>> NavDisperse::Pushers() const {
  if (disperseType == ObjectType::Collider) return Scenes::FindAllWithTag(ExtensionMethods::GetTagType(disperseType));
  std::vector<Ref<SceneObject>> pushers;
  if (disperseType == ObjectType::Player) {
    if (const Ref<Actor> player = BattleUtils::ActorMgr->PlayerActor) pushers.push_back(player->Owner());
  } else if (disperseType == ObjectType::Enemy) {
    for (const auto& [id, enemy] : BattleUtils::ActorMgr->MapIDtoEnemyActor) {
      // The monster is itself in the map of enemies and must not push itself away.
      if (enemy && enemy != OwnActor()) pushers.push_back(enemy->Owner());
    }
  }
  return pushers;
}

Vector3 NavDisperse::PushDirection() const {
  const Transform& own = GetTransform();
  Vector3 sum;
  for (const Ref<SceneObject>& pusher : Pushers()) {
    const Vector3 from = pusher->GetTransform().Position().WithY(*rayHeight);
    const Vector3 away = -FlatDirectionTo(from);
    // The ray runs from the pusher towards the monster, so it counts only if it meets the
    // monster's own hierarchy within freeRadius. Other things in between do not block it, and each
    // collider hit adds its push again.
    for (const RaycastHit& hit : Physics::RaycastAll({from, away}, *freeRadius)) {
      if (hit.GetTransform().IsChildOf(own) || own.IsChildOf(hit.GetTransform())) sum += away;
    }
  }
  // Pushers on opposite sides cancel out, which gives no direction and makes Begin fail. Otherwise
  // only the direction matters, as their number does not lengthen the walk.
  return Approximately(sum, Vector3::Zero) ? Vector3::Zero : sum.Normalized();
}

void NavDisperse::Go(Vector3 direction, float length, Callback<> onEnd) {
  const float speed = Monster()->BattleProperty.MoveSpeed();
  // Ends the leg at once, which also keeps the duration below from dividing by zero.
  if (speed <= 0) return onEnd();
  // Each leg is a tween with its own easing: 4.4 units at speed 2 take 2.2 s.
  Tweens::Move(GetTransform(), Position() + direction * length, length / speed).SetEase(ease).OnComplete(onEnd);
}

// The distances and the radius error serve both walks. ease shapes the tween in NavDisperse, while
// NavWander gives its mover speedCurve.
DESCRIBE(BouncingWalk) {
  using T = BouncingWalk;
  type.Inherits<MonsterTask>().Fields<&T::minDistance, &T::maxDistance, &T::monsterRaudisError>().Field<&T::ease>(
      "运动曲线");
}

DESCRIBE(NavWander) {
  using T = NavWander;
  type.Inherits<BouncingWalk>().Fields<&T::needBound, &T::wanderCenter, &T::wanderRadius>().Field<&T::speedCurve>(
      "自定义曲线");
}

DESCRIBE(NavDisperse) {
  using T = NavDisperse;
  type.Inherits<BouncingWalk>().Fields<&T::freeRadius, &T::disperseType, &T::rayHeight>();
}
