#include "battle/ai/movement/Turns.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/ShooterSystem.h"
#include "engine/base/types/Describe.h"
#include "framework/game/values/Chance.h"

using namespace engine;

namespace {

constexpr Vector3 Headings[] = {{0, 0, 1},  {0, 0, -1}, {-1, 0, 0},  {1, 0, 0},
                                {-1, 0, 1}, {1, 0, 1},  {-1, 0, -1}, {1, 0, -1}};
constexpr float TargetHeight = 0.2f;

TaskStatus TurnTowards(Transform& part, Vector3 direction, float degreesASecond) {
  part.SetRotation(RotateTowards(part.Rotation(), Quaternion::LookRotation(direction), degreesASecond * Time::Delta()));
  return TaskStatus::Running;
}

}  // namespace

TaskStatus RotateReset::Step() {
  Transform& turned = FillWithOwner(part).GetTransform();
  const auto index = static_cast<size_t>(heading);
  const Vector3 direction = index < std::size(Headings) ? Headings[index] : Vector3::Zero;
  return Angle(turned.Forward(), direction) < 0.1f ? TaskStatus::Success : TurnTowards(turned, direction, *turnRate);
}

void AITrunToTarget::Begin() {
  FillWithOwner(RotationObj);
  switch (TargetPosType) {
    case ::TargetPosType::MapCenterPos:
      target_ = GameHelper::GetMapCenterPoint(0);
      break;
    case ::TargetPosType::PlayerPos:
      target_ = PlayerPosition();
      break;
    case ::TargetPosType::Random:
      target_ = GameHelper::GetUnitRandomDirXZ();
      break;
    case ::TargetPosType::PlayerTransform:
      target_ = Vector3::Zero;
      break;
  }
}

TaskStatus AITrunToTarget::Step() {
  if (Elapsed() >= maxTime || !*RotationObj) return TaskStatus::Success;
  if (TargetPosType == ::TargetPosType::PlayerTransform && GameHelper::Player()) target_ = PlayerPosition();
  Transform& turned = (*RotationObj)->GetTransform();
  const Vector3 direction = FlatDirectionTo(target_);
  if (Angle(turned.Forward(), direction) >= 3 || Elapsed() <= minTime) return TurnTowards(turned, direction, Palstance);

  if (const Ref<ShooterSystem> emitter = *FirePos ? (*FirePos)->GetComponent<ShooterSystem>() : nullptr)
    emitter->SetTrunTargetPos(target_.WithY(TargetHeight));
  turned.SetForward(direction);
  return TaskStatus::Success;
}

DESCRIBE(RotateReset) {
  using T = RotateReset;
  type.Inherits<MonsterTask>().Field<&T::part>("旋转对象").Field<&T::turnRate>("角速度").Field<&T::heading>("旋转模式");
}

DESCRIBE(AITrunToTarget) {
  using T = AITrunToTarget;
  type.Inherits<MonsterTask>()
      .Fields<&T::Palstance, &T::RotationObj, &T::maxTime, &T::minTime, &T::TargetPosType, &T::isRange, &T::DamageRange,
              &T::RangePref, &T::FirePos>();
}
