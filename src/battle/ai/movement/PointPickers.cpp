/*
 * Draws random points and rejects those too close to earlier ones, up to a fixed number of draws.
 * RandomPointByMap collects all its points before it plays anything, whereas GetPlayerNearbyPos
 * adds one point a run to a shared list, which later runs then keep away from. Points are held as
 * Vector2, whose y is the z of the world.
 */
#include "battle/ai/movement/PointPickers.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr int MostRoomDraws = 30, MostNearbyDraws = 100;

// A point at exactly the distance passes, and so does any point while the list is empty.
bool IsApart(Vector2 point, const std::vector<Vector2>& taken, float distance) {
  return std::ranges::all_of(taken, [&](Vector2 other) { return Distance(point, other) >= distance; });
}

}  // namespace

void RandomPointByMap::Begin() {
  std::vector<Vector2> points;
  while (std::ssize(points) < *PointCount) {
    const std::optional<Vector2> point = DrawApartFrom(points);
    // Leaving here drops the points found so far, so no effect is played for a partial set.
    if (!point) return Log::Info("地图内第{0}个随机点获取失败", points.size());
    points.push_back(*point);
  }
  if (!*Effect) return;
  float delay = 0;
  for (const Vector2 point : points) {
    // The callback holds copies, since it runs after Begin has returned. An EffectDelay of 0.5
    // starts three effects at 0, 0.5 and 1 s.
    GameHelper::Wait(delay, [effect = *Effect, life = *EffectTime, point] {
      EffectSystem::Instance().PlayFromPrefab(effect, nullptr, life)->GetTransform().SetPosition({point.x, 0, point.y});
    });
    delay += *EffectDelay;
  }
}

std::optional<Vector2> RandomPointByMap::DrawApartFrom(const std::vector<Vector2>& taken) const {
  // The room is centred on x = 0 and begins at z = 0. A width of 20, a length of 30 and a margin
  // of 2 give x from -8 to 8 and z from 2 to 28.
  const float margin = *IntervalMap, side = Room().roomWidth / 2 - margin;
  for (int draw = 0; draw < MostRoomDraws; ++draw) {
    const Vector2 point{Random::Range(-side, side), Random::Range(margin, Room().roomLength - margin)};
    if (IsApart(point, taken, *IntervalRadius)) return point;
  }
  return std::nullopt;
}

void GetPlayerNearbyPos::Begin() {
  if (!GameHelper::Player() || !pointList.IsBound()) return;
  Vector3 point;
  for (int draw = 0; draw < MostNearbyDraws; ++draw) {
    ExtensionMethods::RandomPointOnXZCircle(PlayerPosition(), Random::Range(0.f, *range), point, PlayerRadius());
    // If no draw is far enough from the others, the last one is used all the same.
    if (IsApart(point.XZ(), *pointList, distance)) break;
  }
  resultPos.Set(point);
  pointList.Edit().push_back(point.XZ());
}

DESCRIBE(RandomPointByMap) {
  using T = RandomPointByMap;
  type.Inherits<MonsterTask>()
      .Fields<&T::Effect, &T::PointCount, &T::IntervalRadius, &T::IntervalMap, &T::EffectTime, &T::EffectDelay>();
}

DESCRIBE(GetPlayerNearbyPos) {
  using T = GetPlayerNearbyPos;
  type.Inherits<MonsterTask>().Fields<&T::range, &T::resultPos, &T::pointList, &T::distance>();
}
