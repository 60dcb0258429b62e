// Where the emitter's bullets go: the target, the spread, and the arc of a lobbed shot.
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/weapons/ShooterSystem.h"
#include "engine/base/system/Random.h"
#include "engine/physics/colliders/BoxCollider.h"

using namespace engine;

namespace {

constexpr int ScatterTries = 30;
constexpr float MarginWithoutBox = 0.2f;

Ref<SceneObject> AutomaticTarget(AutoTargetType type) {
  if (type == AutoTargetType::CloseetMonster && BattleUtils::ActorMgr) {
    return BattleUtils::ActorMgr->FindLatestEnemyFromPlayer();
  }
  const Ref<PlayerActor> player = type == AutoTargetType::Player ? GameHelper::Player() : nullptr;
  return player ? player->OwnerIfAny() : nullptr;
}

}  // namespace

Ref<SceneObject> ShooterSystem::Target() const {
  const Ref<SceneObject> automatic = AutomaticTarget(autoTargetType);
  return automatic ? automatic : mTarget;
}

Vector3 ShooterSystem::TargetPos() const { return AimAt(Target()); }

Vector3 ShooterSystem::AimAt(Ref<SceneObject> target) const {
  if (bTrunTargetPos) return TrundTargetPos.WithY(0);
  return (target ? target->GetTransform().Position() : mTargetPos).WithY(0);
}

void ShooterSystem::SetTargetPos(Vector3 position) {
  if (!Target()) mTargetPos = position;
}

void ShooterSystem::SetTrunTargetPos(Vector3 targetPos) {
  TrundTargetPos = targetPos;
  bTrunTargetPos = true;
}

Vector2 ShooterSystem::Scatter(Vector3 aim, float radius) const {
  if (radius <= 0) return {};
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  const Ref<BoxCollider> box = BulletPrefab->GetComponent<BoxCollider>();
  const float margin = box ? box->Size().x / 2 : MarginWithoutBox;
  for (int attempt = 0; attempt < ScatterTries; ++attempt) {
    const float x = Random::Range(-radius, radius);
    const float reach = std::sqrt(std::max(radius * radius - x * x, 0.0f));
    const float z = Random::Range(-reach, reach);
    if (!room || room->CheckPointIsOnMap(aim.x + x, aim.z + z, margin)) return {x, z};
  }
  return {};
}

void ShooterSystem::Turn(Transform& bullet, Vector3 aim, int placeInFan) const {
  float deviation = randomOffset == 0 ? 0 : randomOffset * Random::Aside().Range(-100, 100) * 0.01f;
  if (ParabolaPointRandom > 0) {
    const Vector3 way = aim + Vector3{ParabolaPosOffset.x, 0, ParabolaPosOffset.y} - bullet.Position().WithY(0);
    deviation += Quaternion::FromToRotation(bullet.Forward(), way).EulerAngles().y;
  }
  Vector3 angles{Direction.x, Direction.y, 0};
  if (RangeAxis != AngelRangeAxis::RYAxis) angles.x = Spread(deviation + angles.x, placeInFan);
  if (RangeAxis != AngelRangeAxis::RXAxis) angles.y = Spread(deviation + angles.y, placeInFan);
  bResetOrient ? bullet.SetEulerAngles(angles) : bullet.SetLocalEulerAngles(angles);
}

float ShooterSystem::Spread(float angle, int placeInFan) const {
  if (Count < 2 || TrajectoryType == ::TrajectoryType::Fall) return angle;
  if (bFixedAngel) return angle - AngelRange / 2 + AngelRange / (Count - 1) * placeInFan;
  return Random::Range(angle - AngelRange / 2, angle + AngelRange / 2);
}

bool ShooterSystem::bOnlyGroundDamage() const {
  return TrajectoryType == ::TrajectoryType::Parabola || TrajectoryType == ::TrajectoryType::Fall;
}

float ShooterSystem::TimeToCover(float distance) {
  const float speed = Velocity();
  const float discriminant = 2 * Acceleration * distance + speed * speed;
  const float time = Acceleration != 0 ? (std::sqrt(discriminant) - speed) / Acceleration : distance / speed;
  if (!std::isfinite(time) || time < 0) {
    throw std::runtime_error("该加速度配置无法到达目标点，请检查！！" + Owner().Name());
  }
  return std::max(time, Time::FixedStep);
}

float ShooterSystem::FlightTime(Vector3 landing) {
  return TimeToCover(ParabolaRange > 0 ? ParabolaRange : Distance(GetTransform().Position().WithY(0), landing));
}

float ShooterSystem::LaunchSpeed(float flightTime, float gravity) const {
  const float height = TargetAimWay == ::TargetAimWay::TargetFloor ? GetTransform().Position().y : 0;
  return (gravity * flightTime * flightTime - 2 * height) / (2 * flightTime);
}

float ShooterSystem::FitArc(float flightTime) {
  const float lowest = heightRange.x, highest = heightRange.y;
  if (highest < lowest) Log::Error("抛物线高度范围配置有误！y 必须大于等于 x！");
  const float speed = LaunchSpeed(flightTime, Gy);
  const float apex = speed * speed / (2 * Gy);
  if (lowest <= apex && apex <= highest) return speed;
  const float rise = flightTime / 2;
  Gy = 2 * (apex > highest ? highest : lowest) / (rise * rise);
  return LaunchSpeed(flightTime, Gy);
}

float ShooterSystem::currentShootElevation() {
  return std::atan2(LaunchSpeed(FlightTime(TargetPos()), Gy), Velocity()) * RadiansToDegrees;
}
