#include "battle/ai/player/DashTasks.h"

#include "battle/actors/ActorOperations.h"
#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/Probes.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scenes.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/config/DemoConfig.h"
#include "framework/game/extensions/Numbers.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr std::string_view Monsters = "EnemyCharacter", Shots = "Bullets";
constexpr float ProbeHeight = 0.3f;
constexpr float NaturalClipSeconds = 0.4f;
constexpr float LongestRecovery = 0.1f;
constexpr float WhiskerDegrees = 25;

const SprintConfig& Sprint() { return StaticDataUtils::Instance()->GameBaseData->BattleConfig.SprintConfig; }

void PassThrough(int layer, bool passes) {
  for (const std::string_view other : {Monsters, Shots})
    Physics::IgnoreLayerCollision(layer, Layers::IndexOf(other), passes);
}

}  // namespace

// The pairs of layers are the whole program's, so they are restored however the dash ends.
void DashTask::BeginDash(Vector3 direction) {
  Direction = direction;
  EventManager::QueueEvent(PlayerChangeBehaviorEvent(PlayerBehaviorState::Roll));
  const int layer = Owner().Layer();
  PassThrough(layer, true);
  ThisRun.OnRelease([layer] { PassThrough(layer, false); });
  ThisRun.Listen<BattleClearEvent>([layer](const auto&) { PassThrough(layer, false); });
}

// Of the triggers only walls and obstacles are in its way, as they are in a run's.
bool DashTask::IsBlocked(Vector3 origin, Vector3 direction, float distance) {
  const auto isSolid = [](const RaycastHit& hit) { return !hit.Collider->IsTrigger() || GameHelper::HitCollider(hit); };
  const LayerMask layers = ~LayerMask::Of({Monsters, Shots});
  return distance > 0 && std::ranges::any_of(Physics::RaycastAll({origin, direction}, distance, layers), isSolid);
}

void PlayerRollAction::Begin() {
  const Ref<PlayerActor> mecha = Mecha();
  begun_ = Time::Now();
  stride_ = covered_ = 0;
  // Those who wait for the dash's end hear of it even when it is cut short.
  GameHelper::Wait(Sprint()._RollTime, [mecha, succeed = SucceedWhenCalled()] {
    if (mecha) mecha->OnRollEnd();
    succeed();
  });
  BeginDash(inputDirection->Normalized());
  ThisRun.Keep(RoutineHandle::Start(CountStrides()));
  mecha->PlayRollEffect(Direction, -1);
  mecha->FireShut();
  resultAnimationSpeed.Set(NaturalClipSeconds / Sprint()._RollTime);
  for (const char* hold : {"PlayerImmoBilize", "PlayerImmoBilizeState"}) ExtensionMethods::RemoveActorBuff(mecha, hold);
}

TaskStatus PlayerRollAction::Step() {
  Stride();
  return Result();
}

// The body moves in fixed steps. A frame may have none of them, or several.
Routine PlayerRollAction::CountStrides() {
  for (;;) {
    co_await NextFixedStep();
    covered_ += std::exchange(stride_, 0.0f);
    Stride();
  }
}

void PlayerRollAction::Stride() {
  // Until the actor has heard of the dash it steers the body itself, and the first and longest stride would be lost.
  if (Mecha()->BehaviorState != PlayerBehaviorState::Roll) return;
  const Vector3 origin = Position().WithY(ProbeHeight);
  SlideAlongWall(origin + Direction * Mecha()->Radius());
  stride_ = DueStride();
  if (!IsBlocked(origin, Direction, stride_)) {
    Mover().SetVeiocity(Direction * stride_ / Time::FixedStep, 1);
    if (BattleUtils::LogHits) Log::Info("[Sprint Log] 移动距离 {0}", stride_);
  } else {
    stride_ = 0;
    Mecha()->Rigidbody()->SetVelocity(Vector3::Zero);
  }
}

void PlayerRollAction::End() {
  if (Mecha()) Mecha()->DeTouchRollEffect();
}

// Each probe starts further behind, in case the first ones begin inside the wall.
void PlayerRollAction::SlideAlongWall(Vector3 origin) {
  for (float range = 0.2f;; range *= 1.5f) {
    const GameHelper::OptionalHit wall = GameHelper::CheckCollider(origin, Direction, 1, false, 1, range);
    if (wall && wall->Distance < range) {
      const Vector3 along = ProjectOnPlane(Direction, wall->Normal);
      if (Approximately(along, Vector3::Zero)) return;
      const Vector3 before = std::exchange(Direction, along.Normalized());
      return Log::Info(
          "冲刺前方{0}范围内有障碍物！距离：{1};法向量：{2}; 变更冲刺方向，原始方向为：{3} ;变更后方向为:{4}", range,
          wall->Distance, wall->Normal, before, Direction);
    }
    if (range > 1) return;
    origin -= Direction * range * 0.5f;
  }
}

float PlayerRollAction::DueStride() const {
  const SprintConfig& sprint = Sprint();
  if (!sprint._CurveObject) return 0;
  const float moved = Time::Now() - begun_;
  const float progress = moved < sprint._RollTime ? moved / sprint._RollTime : 1;
  const float share = sprint._CurveObject->animationCurve.Evaluate(progress);
  const float due = share * sprint._RollDistance;
  if (BattleUtils::LogHits) {
    Log::Info("[Sprint Log] : rate {0}  curveV  {1}  finalV {2}  last {3}", share, due, due - covered_, covered_);
  }
  return due - covered_;
}

void PlayerRoll::OnInit() {
  stick_ = Scenes::FindFirst<FloatingJoystick>(Inactive::Include);
  clips_ = *AnimationTar ? (*AnimationTar)->GetComponent<ClipPlayer>() : nullptr;
}

void PlayerRoll::Begin() {
  isFading_ = false;
  clipTime_ = std::min(clips_->GetClip(*AnimationName)->Length(), *RollTime + LongestRecovery);
  BeginDash(GetTransform().Forward());
  enemy_ = Mecha()->bDebug ? Scenes::FindWithTag(*Tag) : BattleUtils::ActorMgr->FindLatestEnemyFromPlayer();
}

TaskStatus PlayerRoll::Step() {
  if (!stick_) return TaskStatus::Failure;
  if (Elapsed() > std::max(clipTime_, *RollTime)) return TaskStatus::Success;
  Elapsed() < *RollTime ? Advance() : Recover();
  return TaskStatus::Running;
}

void PlayerRoll::Advance() {
  const float stride = Time::Delta() * DemoDataProperty::RollSpeed;
  for (const float degrees : {WhiskerDegrees, -WhiskerDegrees, 0.0f}) {
    const Vector3 whisker = ExtensionMethods::Rotate(Direction, GetTransform().Up(), degrees);
    if (IsBlocked(Position() + Vector3::Up * ProbeHeight, whisker, stride)) return;
  }
  GetTransform().SetForward(Direction);
  GetTransform().Translate(Direction * stride, Space::World);
}

void PlayerRoll::Recover() {
  const float seconds = clipTime_ - *RollTime;
  if (!enemy_ || seconds <= 0) return;
  const Vector3 toEnemy = (enemy_->GetTransform().Position() - Position()).WithY(0);
  const Vector3 forward = GetTransform().Forward();
  GetTransform().SetForward(forward + (toEnemy - forward) * std::min(1.0f, Time::Delta() / seconds));
  if (!std::exchange(isFading_, true)) clips_->CrossFade(*LastAnimationName, seconds);
}

DESCRIBE(DashTask) { type.Inherits<ActorTask>(); }
DESCRIBE(PlayerRollAction) {
  using T = PlayerRollAction;
  type.Inherits<DashTask>().Fields<&T::inputDirection, &T::resultAnimationSpeed>();
}
DESCRIBE(PlayerRoll) {
  using T = PlayerRoll;
  type.Inherits<DashTask>().Fields<&T::RollTime, &T::AnimationTar, &T::AnimationName, &T::LastAnimationName, &T::Tag>();
}
