#include "battle/actors/MoveComponent.h"

#include <ranges>

#include "battle/actors/AIActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/loop/Time.h"
#include "framework/game/config/AnimCurveObject.h"

using namespace engine;

namespace {

constexpr float WallMargin = 0.3f;
constexpr float TurnRate = 5;  // radians a second

}  // namespace

void MoveComponent::Move(Vector3 targetPos, MoveType moveType, Callback<> action, float speedRate, int weight) {
  targetPos.y = Hight();
  if (const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom()) targetPos = room->GetLegalWithMap(targetPos, WallMargin);
  if (moveType == MoveType::DirectMove) {
    DirectMove(targetPos, speedRate, weight);
  } else {
    SeekMove(targetPos, speedRate, weight);
  }
  EndTargetPos = targetPos;
  MoveTime = ResidueTime = EstimatedMoveTime();
  OnEnd.Clear();
  OnEnd.Add(std::move(action));
}

float MoveComponent::EstimatedMoveTime() const {
  float length = 0;
  Vector3 from = GetTransform().Position();
  for (const Vector3 to : MoveQueue) length += engine::Distance(std::exchange(from, to), to);
  const float speed = Speed() * SpeedRate;
  return length > 0 && speed > 0 ? length / speed : 0.1f;
}

void MoveComponent::DirectMove(Vector3 targetPos, float speedRate, int weight) {
  if (weight < Weight) return;
  MoveQueue = {targetPos};
  SpeedRate = speedRate;
  Weight = weight;
  TargetPos = targetPos;
}

void MoveComponent::SeekMove(Vector3 targetPos, float speedRate, int weight) {
  if (weight < Weight) return;
  const NavPath path = PathTo(targetPos);
  if (!path.IsComplete()) return;
  DirectMove(targetPos.WithY(Hight()), speedRate, weight);
  for (const Vector3 corner : path.Corners | std::views::reverse) MoveQueue.push_front(corner.WithY(Hight()));
  TargetPos = MoveQueue.front();
}

bool MoveComponent::IsCanSeekMove(Vector3 targetPos) { return PathTo(targetPos).IsComplete(); }

NavPath MoveComponent::PathTo(Vector3 targetPos) {
  const Ref<NavAgent> agent = Owner().GetOrAddComponent<NavAgent>();
  agent->SetEnabled(true);
  agent->Radius = 0.01f;
  NavPath path;
  if (agent->IsOnNavMesh()) {
    path = agent->CalculatePath(targetPos);
  } else {
    Log::Info("怪物" + GetActor()->name + "不在Nav网格上！");
  }
  agent->SetEnabled(false);
  return path;
}

void MoveComponent::AddListenerOnEnd(Callback<> action) { OnEnd.Add(std::move(action)); }

void MoveComponent::Stop() { MoveQueue.clear(); }

void MoveComponent::ParalMove(Vector3 targetDir, float speedRate, int weight) {
  if (weight < Weight || targetDir == Vector3::Zero || speedRate == 0) return;
  const Vector3 rim = (GetTransform().Position() + targetDir.Normalized() * GetActor()->Radius()).WithY(0);
  Vector3 end = (rim + targetDir * speedRate).WithY(0);
  if (const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom()) end = room->GetPosOnMeshWithRay(rim, end);
  ParalMoves.push_back({speedRate, (end - rim).WithY(0) / speedRate, weight});
}

void MoveComponent::SetVeiocity(Vector3 velocity, int weight) {
  if (weight >= Weight) Rigidbody()->SetVelocity(bCanMainMove ? velocity : Vector3::Zero);
}

void MoveComponent::AddPositionByRigidbody(Vector3 offset, int weight) {
  if (weight >= Weight && bCanMainMove) Rigidbody()->MovePosition((GetTransform().Position() + offset).WithY(0));
}

void MoveComponent::AddPositionByTransform(Vector3 offset, int weight) {
  if (weight >= Weight && bCanMainMove) GetTransform().Translate(offset.WithY(0), Space::World);
}

void MoveComponent::OnFixedStep() {
  if (!Enable) return;
  Vector3 way = TakePushes();
  if (!MoveQueue.empty() && bCanMainMove) {
    if (PassReachedWaypoint()) return OnEnd();
    way += Stride();
  }
  if (way == Vector3::Zero) return;
  if (UsePhysics) {
    AddPositionByRigidbody(way, 1);
  } else {
    GetTransform().Translate(way, Space::World);
  }
}

Vector3 MoveComponent::TakePushes() {
  Vector3 sum;
  for (const MoveUnit& push : ParalMoves) sum += push.TargetDir * push.SpeedRate;
  ParalMoves.clear();
  return bCanParalMove ? sum : Vector3::Zero;
}

bool MoveComponent::PassReachedWaypoint() {
  Distance = engine::Distance(GetTransform().Position().XZ(), TargetPos.XZ());
  if (Distance > Speed() * SpeedRate * Time::FixedStep + StopDistance) return false;
  MoveQueue.pop_front();
  if (MoveQueue.empty()) {
    StopDistance = 0;
    return true;
  }
  TargetPos = MoveQueue.front();
  return false;
}

Vector3 MoveComponent::Stride() {
  ResidueTime -= Time::FixedStep;
  if (ResidueTime < 0) ResidueTime = MoveTime;

  Transform& transform = GetTransform();
  const Vector3 ahead = TargetPos - transform.Position();
  if (ahead != Vector3::Zero)
    transform.SetForward(RotateTowards(transform.Forward(), ahead, Time::FixedStep * TurnRate, 0));
  // The factor has no bound near the end of a curve that does not begin at 0.
  return MoveTowards(Vector3::Zero, ahead.WithY(0), SpeedRate * Speed() * SpeedFactor() * Time::FixedStep);
}

float MoveComponent::SpeedFactor() const {
  const Ref<AnimCurveObject> curve = Curve();
  if (!curve || MoveTime <= 0 || ResidueTime <= 0) return 1;
  const float left = ResidueTime / MoveTime;
  const float value = curve->animationCurve.Evaluate(left);
  return value > 0 ? value / left : 1;
}

Ref<AnimCurveObject> MoveComponent::Curve() const {
  if (curve_) return curve_;
  const Ref<GameBaseData> data = StaticDataUtils::Instance()->GameBaseData;
  return data ? data->CurveData.DefaultCurve : nullptr;
}

Ref<Actor> MoveComponent::GetActor() const {
  if (!actor_) actor_ = GetComponent<Actor>();
  return actor_;
}

float MoveComponent::Hight() const { return GetTransform().Position().y; }

float MoveComponent::Speed() const { return GetActor()->BattleProperty.MoveSpeed(); }

Ref<RigidBody> MoveComponent::Rigidbody() {
  if (body_) return body_;
  body_ = Owner().GetOrAddComponent<RigidBody>();
  body_->SetDrag(0);
  body_->UseGravity = false;
  body_->Detection = CollisionDetection::Continuous;
  body_->Constraints = BodyConstraints::KeepUprightOnFloor;
  if (GetActor().As<AIActor>()) body_->SetKinematic(true);
  return body_;
}

DESCRIBE(MoveUnit) { type.Fields<&MoveUnit::SpeedRate, &MoveUnit::TargetDir, &MoveUnit::Weight>(); }

DESCRIBE(MoveComponent) {
  using T = MoveComponent;
  type.Inherits<Component>()
      .Fields<&T::Enable, &T::UsePhysics>()
      .State<&T::StopDistance, &T::Distance, &T::SpeedRate, &T::MoveQueue, &T::Weight, &T::ParalMoves, &T::TargetPos,
             &T::EndTargetPos, &T::MoveTime, &T::ResidueTime, &T::OnEnd, &T::bCanMainMove, &T::bCanParalMove>()
      .Property<&T::GetActor>("Actor")
      .Properties<&T::Hight, &T::Speed, &T::Curve, &T::Rigidbody>()
      .Methods<&T::DirectMove, &T::SeekMove, &T::IsCanSeekMove, &T::AddListenerOnEnd, &T::Stop, &T::ParalMove,
               &T::SetVeiocity, &T::AddPositionByRigidbody, &T::AddPositionByTransform, &T::SetStopDistance,
               &T::SetCanMainMove, &T::SetCanParalMove, &T::SetCurve>();
  type.Methods<&T::Move>().Defaults({nullptr, 1, 1});
}
