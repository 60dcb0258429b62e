#include "battle/flow/rooms/PTRoomCtrl.h"

#include "battle/flow/queries/Probes.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavMesh.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

namespace {

constexpr int MostDraws = 100;

bool IsUnderObstacle(Vector3 point) {
  const auto hit = GameHelper::CheckCollider(point.WithY(5), Vector3::Down, 1, false, 1);
  return hit && ExtensionMethods::GetTagType(hit->Owner()) == ObjectType::Collider;
}

}  // namespace

float PTRoomCtrl::DetectBoundLength() const {
  return StaticDataUtils::Instance()->GameBaseData->BattleConfig._MapBoundDeadZoneDistance;
}

float PTRoomCtrl::DetectBoundWidth() const { return DetectBoundLength(); }

bool PTRoomCtrl::CheckIsOnMap(Vector2 point) const { return CheckIsOnMap(point.x, point.y); }

bool PTRoomCtrl::CheckIsOnMap(float x, float z) const {
  const float zone = DetectBoundLength();
  return std::abs(x) <= roomWidth / 2 + zone && z >= -zone && z <= roomLength + zone;
}

bool PTRoomCtrl::CheckIsOnMap(float x, float z, float extraWidth, float extraLength) const {
  return std::abs(x) <= roomWidth / 2 + extraWidth && z >= -extraLength - bottomOffse && z <= roomLength + extraLength;
}

bool PTRoomCtrl::CheckPointIsOnMap(float x, float z, float circle) const {
  return std::abs(x) <= roomWidth / 2 - circle && z >= 0 && z <= roomLength - circle;
}

bool PTRoomCtrl::CheckIsOverGround(float x, float z, float circle) const { return CheckIsOverBox(x, z, -circle); }

bool PTRoomCtrl::CheckIsOverMap(float x, float z) const { return CheckIsOverBox(x, z, 0); }

bool PTRoomCtrl::CheckIsOverBox(float x, float z, float offset) const {
  return std::abs(x) > roomWidth / 2 + offset || z > roomLength + offset || z < -offset;
}

Vector3 PTRoomCtrl::GetLegalWithMap(Vector3 position, float margin) const {
  const float side = roomWidth / 2 - margin;
  if (position.x > 0) {
    position.x = std::min(position.x, side);
  } else if (position.x < 0) {
    position.x = std::max(position.x, -side);
  }
  return position.WithZ(std::max(position.z, 0.0f));
}

Vector3 PTRoomCtrl::GetPosOnMeshWithRay(Vector3 start, Vector3 end) const {
  const std::optional<NavHit> edge = NavMesh::Raycast(start, end);
  return edge ? edge->Position.WithY(0) : end;
}

Vector3 PTRoomCtrl::GetPosOnMap(float margin) const {
  const float side = (roomWidth - margin) / 2;
  for (int draw = 0; draw < MostDraws; ++draw) {
    const Vector3 point{Random::Range(-side, side), 0, Random::Range(margin, roomLength - margin)};
    if (CheckIsOnMap(point.x, point.z)) return point;
  }
  return Center();
}

Task<Vector3> PTRoomCtrl::RandonPosOnMap(float margin) {
  const float side = roomWidth / 2 - margin;
  for (int draw = 0; draw < MostDraws; ++draw) {
    const Vector3 point{Random::Range(-side, side), 0, Random::Range(margin, roomLength - margin)};
    if (!NavMesh::SamplePosition(point, 0.3f).IsFinite()) {
      co_await RealSeconds(0.1f);  // the room's mesh may be on its way
    } else if (!IsUnderObstacle(point)) {
      Log::Info("随机到的召唤点{0}无障碍物 ，符合条件！", point);
      co_return point;
    }
  }
  co_return Center();
}

DESCRIBE(PTRoomCtrl) {
  using T = PTRoomCtrl;
  type.Inherits<Component>()
      .Fields<&T::SpawnPlayerPoint, &T::Size, &T::roomLength, &T::roomWidth, &T::bottomOffse>()
      .Properties<&T::Area, &T::Center, &T::DetectBoundLength, &T::DetectBoundWidth>()
      .Methods<Overload<bool(Vector2) const>(&T::CheckIsOnMap), Overload<bool(float, float) const>(&T::CheckIsOnMap),
               Overload<bool(float, float, float, float) const>(&T::CheckIsOnMap), &T::CheckPointIsOnMap,
               &T::CheckIsOverGround, &T::CheckIsOverMap, &T::CheckIsOverBox, &T::GetLegalWithMap,
               &T::GetPosOnMeshWithRay, &T::GetPosOnMap, &T::RandonPosOnMap>();
}
