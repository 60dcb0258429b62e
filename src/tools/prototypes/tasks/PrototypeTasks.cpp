/*
 * Gives prototype actors their tasks and conditions: finding and seeing targets, chasing,
 * striking, patrolling, and moving by the input axes. A task prepares itself in Begin, which fails
 * it when something needed is lacking; Step then runs until it reports success or failure, and End
 * puts back what was started. A condition answers within one tick. Results such as a found target
 * or its position are put into fields with Set, from where they can be read after the task is
 * done.
 */
#include "tools/prototypes/tasks/PrototypeTasks.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/weapons/ShooterSystem.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/motion/ClipOperations.h"

using namespace engine;
using enum TaskStatus;

namespace Prototype {
namespace {

Vector3 Axes() { return {Input::Axis("Horizontal"), 0, Input::Axis("Vertical")}; }

}  // namespace

void MyAttack::Begin() {
  if (*target) enemy = (*target)->GetComponent<Enemy>();
  timer = 0;
  shootSystem = GetComponent<ShooterSystem>();
  if (!enemy || !shootSystem) return Fail();
  shootSystem->SetTarget(enemy->Owner());
  shootSystem->FireBegin(0, AttackType::NormalAttack);
}

TaskStatus MyAttack::Step() {
  // The enemy may have been destroyed since the last step.
  if (!enemy) return Failure;
  timer += Time::Delta();
  // The speed is the number of hits in ten seconds: at 5, one falls about every 2 seconds. The
  // first comes after a full wait, as Begin sets the timer to 0.
  if (!(timer > 10 / *attackSpeed)) return Running;
  timer = 0;
  enemy->Hit(*damage);
  Log::Info("{0}剩余HP：{1}", enemy->Owner().Name(), enemy->hp);
  if (enemy->hp > 0) return Running;
  enemy->Dead();
  // Experience goes to the attacker if it has a Player component; other attackers just succeed.
  if (const Ref<Player> player = GetComponent<Player>()) {
    player->AddExp(100);
    Log::Info("消灭敌人，当前经验值为：{0}", player->exprience);
  }
  return Success;
}

void MyAttack::End() {
  // Null when Begin found no shooter on this object.
  if (shootSystem) shootSystem->FireShut();
}

TaskStatus MyCanFindLatestTarget::OnTick() {
  Ref<SceneObject> found;
  if (Mecha() && Mecha()->bDebug) {
    found = Scenes::FindWithTag(*Tag);
  } else if (BattleUtils::ActorMgr) {
    found = BattleUtils::ActorMgr->FindLatestEnemyFromPlayer();
  }
  // On failure Result and ResultName keep what an earlier search put there.
  if (!found) return Failure;
  Result.Set(found);
  ResultName.Set(found->Name());
  return Success;
}

TaskStatus MyCanSeeObject::OnTick() {
  // A copy, so that the list of candidates stays whole for the next tick.
  std::vector<Ref<Transform>> seen = *targets;
  std::erase_if(seen, [this](const Ref<Transform>& other) { return !other || !Sees(*other); });
  // Set even when empty, so that no earlier sighting is left over.
  results.Set(seen);
  return SucceedIf(!seen.empty());
}

bool MyCanSeeObject::Sees(const Transform& other) const {
  const Vector3 way = other.Position() - Position();
  // The angle is the whole cone, half of it to each side: with 90, a target up to 45 degrees off
  // the forward direction can be seen.
  if (way.SqrMagnitude() > *radius * *radius || Angle(GetTransform().Forward(), way) > *angel / 2) return false;
  const auto hit = Physics::Raycast({Position(), way}, *radius);
  // The first thing hit has to be the target's own object. Anything in between hides it, and so
  // does having its collider on a child object.
  return hit && &hit->Collider->Owner() == &other.Owner();
}

void MyDistancePatrol::Begin() {
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  if (!Monster() || !room) return Fail();
  const Vector3 centre = room->GetTransform().Position();
  MaxMoveDistance.Set(Monster()->ActorProperty.AIPerMaxMoveDistance);
  // The bounds lie twice the room's size to each side of its centre: with a size of (5, 4), 10 in
  // x and 8 in z. The y of these vectors holds z. They and MaxMoveDistance must be set before
  // RandomPoint, which reads them.
  MinXZ.Set(Vector2{centre.x, centre.z} - room->Size * 2);
  MaxXZ.Set(Vector2{centre.x, centre.z} + room->Size * 2);
  EndPos = RandomPoint();
  PosAtLastTimer = Position();
  Timer = 0;
}

TaskStatus MyDistancePatrol::Step() {
  constexpr float CheckTime = 0.2f, Near = 0.1f;
  Timer += Time::Delta();
  const float step = Time::Delta() * Monster()->ActorProperty.RemoteAIPatrolSpeed;
  GetTransform().SetPosition(MoveTowards(Position(), EndPos, step));
  if (Timer > CheckTime) {
    // Compares squares, so less than about 0.32 units in 0.2 seconds counts as being stuck. A
    // patrol speed below roughly 1.6 units per second therefore fails as well.
    if ((Position() - PosAtLastTimer).SqrMagnitude() < Near) return Failure;
    Timer = 0;
    PosAtLastTimer = Position();
  }
  return RunUntil((Position() - EndPos).SqrMagnitude() < Near);
}

Vector3 MyDistancePatrol::RandomPoint() const {
  // One draw decides the sign for both axes. With a reach of 5, x and z both lie in 0 to 5 or both
  // in -5 to 0, before the point is clamped to the bounds.
  const float reach = *MaxMoveDistance, least = Random::Value() > 0.5f ? 0 : -reach;
  const float x = Random::Range(least, least + reach), z = Random::Range(least, least + reach);
  return CheckRange(Position() + Vector3{x, 0, z});
}

Vector3 MyDistancePatrol::CheckRange(Vector3 point) const {
  return {Clamp(point.x, MinXZ->x, MaxXZ->x), point.y, Clamp(point.z, MinXZ->y, MaxXZ->y)};
}

Vector3 MyDistancePatrol::CheckCollider(Vector3 end) const {
  for (int tries = 0; tries < 100; ++tries, end = RandomPoint()) {
    const auto hit = Physics::Raycast({Position(), end - Position()}, (end - Position()).Magnitude());
    if (!hit || !hit->Collider->Owner().HasTag("Collider")) return end;
  }
  return Position();
}

void MyEnemyPound::Begin() {
  const Ref<SceneObject> target = FindTarget();
  Animation = OrOwner(AnimationTar).GetComponent<ClipPlayer>();
  const Ref<AnimationClip> clip = Animation ? Animation->GetClip(*AnimationAttack) : nullptr;
  const float first = StartEndFrame->x, last = StartEndFrame->y;
  // The last test also keeps the divisions below from a zero: the frames must be in order and the
  // leap must take time.
  if (!target || !clip || !Monster() || !(last > first && TranTime > 0)) return Fail();

  TargetPos.Set(Ref<Transform>(target->GetTransform()));
  // Taken at the actor's own height, so the leap is measured on the level.
  LastTargetPos = target->GetTransform().Position().WithY(Position().y);
  LastOffse = LastTargetPos - Position();
  TargetRight = target->GetTransform().Right();
  // Plays the clip so that the frames of the leap last exactly TranTime. Frames 30 to 60 at 30 per
  // second with a TranTime of 0.5 give speed 2, ReadyTime 0.5 and EndTime 1; a target 4 units away
  // then needs a speed of 8.
  AnimationSpeed = (last - first) / (clip->FrameRate * TranTime);
  ReadyTime = first / (clip->FrameRate * AnimationSpeed);
  EndTime = last / (clip->FrameRate * AnimationSpeed);
  clipTime_ = clip->Length() / AnimationSpeed;
  speed = LastOffse.Magnitude() / (EndTime - ReadyTime);
  isDownEffectPlayed = false;
  ExtensionMethods::PlayAnimationWithSpeed(Animation, *AnimationAttack, AnimationSpeed, 0.3f);
  Log::Info("Speed:{0}", speed);
  Log::Info("FrameRate:{0}", clip->FrameRate);
}

TaskStatus MyEnemyPound::Step() {
  // The exchange lets the landing happen once, on the first step at or after EndTime.
  if (Elapsed() >= EndTime && !std::exchange(isDownEffectPlayed, true)) Land();
  // Before the leap and after it the actor just waits, until the clip as a whole has played.
  if (Elapsed() < ReadyTime || Elapsed() > EndTime) return RunFor(clipTime_);
  const Ref<SceneObject> target = FindTarget();
  if (!target) return Failure;
  TargetPos.Set(Ref<Transform>(target->GetTransform()));
  Leap(target->GetTransform());
  return Running;
}

void MyEnemyPound::Land() {
  // Without an effect the camera does not shake either.
  if (!*downEffect) return;
  ExtensionMethods::StartAllEffect(*downEffect);
  EventManager::QueueEvent(CameraShakeEvent(*抖动值));
}

void MyEnemyPound::Leap(const Transform& target) {
  const float offset = *OffsetDistance, moveSpeed = Monster()->BattleProperty.MoveSpeed();
  Vector3 destination = LastTargetPos;
  // A target still within OffsetDistance of its first place is leapt at to one side, along the
  // right it had at the start. One that has moved further is missed: the leap goes to the old
  // place, facing the way set in Begin.
  if ((target.Position().WithY(Position().y) - LastTargetPos).SqrMagnitude() < offset * offset) {
    destination = target.Position() + TargetRight * (Random::Value() > 0.5f ? offset : -offset);
  } else {
    GetTransform().SetForward(LastOffse);
  }
  // The pace is handed over as a ratio to the actor's own speed: 8 for an actor that moves at 4
  // gives 2. The check keeps a speed of 0 out of the division.
  if (moveSpeed > 0) Mover().Move(destination, MoveType::DirectMove, nullptr, speed / moveSpeed, 1);
}

void MyEnemyPound::End() {
  if (Animation && Animation->GetClip(*AnimationIdle)) Animation->Play(*AnimationIdle);
}

TaskStatus MyInputMove::Step() {
  GetTransform().Translate(Axes() * (Time::Delta() * *speed));
  // Succeeds once the axes are released; MyIsInput is the opposite test, true while one is pushed.
  return RunUntil(Axes() == Vector3{});
}

TaskStatus MyIsInput::OnTick() {
  if (Axes() == Vector3{}) return Failure;
  Log::Info("x: {0}z: {1}", Axes().x, Axes().z);
  return Success;
}

TaskStatus MySeek::Step() {
  if (!*Target) return Failure;
  Transform& self = GetTransform();
  const Vector3 way = ((*Target)->GetTransform().Position() - Position()).WithY(0);
  // On the target's very spot there is no direction to turn to, so the rotation is left alone.
  if (way != Vector3{})
    self.SetRotation(Slerp(self.Rotation(), Quaternion::LookRotation(way), Time::Delta() * *Palstance));
  // In world space, because the direction is a world one and the actor has just been turned.
  self.Translate(way.Normalized() * (*Speed * Time::Delta()), Space::World);
  // The distance is from before this step's move, so arrival shows one step later.
  return RunUntil(way.SqrMagnitude() < *ArriveDistance * *ArriveDistance);
}

TaskStatus MyWithinDistance::OnTick() {
  if (!*Target) return Failure;
  const float rim = Monster() ? GameHelper::GetAIActorSizeRadius(Monster()).value_or(0) : 0;
  // Measured from the actor's rim where its size is known, else from its centre: a radius of 1, a
  // Distance of 5 and a RangeError of 0.5 reach 6.5 units.
  const float reach = rim + *Distance + *RangeError;
  return SucceedIf(((*Target)->GetTransform().Position() - Position()).SqrMagnitude() <= reach * reach);
}

void EnemyAim::Begin() {
  const Ref<SceneObject> target = FindTarget();
  if (!target) return Fail();
  // Keeps the position of this moment, so the aim does not follow a target that moves on.
  // MyEnemyPound stores the transform instead.
  TargetPos.Set(target->GetTransform().Position());
}

DESCRIBE(Enemy) {
  type.Inherits<Component>().Fields<&Enemy::enemyType, &Enemy::hp>().Methods<&Enemy::Hit, &Enemy::Dead>();
}

DESCRIBE(Player) { type.Inherits<Component>().Fields<&Player::exprience, &Player::hp>().Methods<&Player::AddExp>(); }

DESCRIBE(MyAttack) {
  type.Inherits<ActorTask>().Fields<&MyAttack::target, &MyAttack::damage, &MyAttack::attackSpeed>();
}

DESCRIBE(MyCanFindLatestTarget) {
  using T = MyCanFindLatestTarget;
  type.Inherits<ActorCondition>().Fields<&T::Tag, &T::Result, &T::ResultName>();
}

DESCRIBE(MyCanSeeObject) {
  using T = MyCanSeeObject;
  type.Inherits<ActorCondition>().Fields<&T::targets, &T::radius, &T::angel, &T::results>();
}

DESCRIBE(MyDistancePatrol) {
  using T = MyDistancePatrol;
  // Begin overwrites MaxMoveDistance, MinXZ and MaxXZ from the monster and its room, so values
  // given to them beforehand do not last.
  type.Inherits<ActorTask>().Fields<&T::MaxMoveDistance, &T::Speed, &T::MinXZ, &T::MaxXZ>();
}

DESCRIBE(MyEnemyPound) {
  using T = MyEnemyPound;
  type.Inherits<ActorTask>()
      .Fields<&T::Target, &T::TargetPos, &T::bUseTag, &T::Tag, &T::OffsetDistance, &T::AnimationTar,
              &T::AnimationAttack, &T::StartEndFrame, &T::AnimationIdle, &T::TranTime, &T::downEffect, &T::抖动值>();
}

DESCRIBE(MyInputMove) { type.Inherits<ActorTask>().Fields<&MyInputMove::speed>(); }

DESCRIBE(MyIsInput) { type.Inherits<ActorCondition>(); }

DESCRIBE(MyLog) { type.Inherits<ActorTask>().Fields<&MyLog::staticLog, &MyLog::shareLog>(); }

DESCRIBE(MySeek) {
  using T = MySeek;
  type.Inherits<ActorTask>().Fields<&T::Target, &T::bUseTag, &T::Tag, &T::Speed, &T::ArriveDistance, &T::Palstance>();
}

DESCRIBE(MyWithinDistance) {
  using T = MyWithinDistance;
  type.Inherits<ActorCondition>().Fields<&T::Target, &T::bUseTag, &T::Tag, &T::Distance, &T::RangeError>();
}

DESCRIBE(EnemyAim) {
  using T = EnemyAim;
  type.Inherits<ActorTask>().Fields<&T::Target, &T::TargetPos, &T::bUseTag, &T::Tag>();
}

}  // namespace Prototype
