/*
 * Carries a monster through its attack moves. Begin takes the measurements and either hands the
 * mover a single order, which ends the task by callback, or prepares values that Step uses to
 * renew the order. RateFor turns a wanted speed into the rate that the mover takes, and an empty
 * result means that the monster cannot move now. EnemySwoop drives its flight from a tween, and
 * MoveWithPos sets the position directly.
 */
#include "battle/ai/movement/Charges.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/FireBase.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/values/Geometry.h"

using namespace engine;

namespace {

constexpr float ChargeHeight = 0.1f;

// The heading is flattened so that the probe stays at ChargeHeight over its whole length.
bool IsWallAhead(const Transform& from, float distance) {
  return GameHelper::CheckCollider(from.Position().WithY(ChargeHeight), from.Forward().WithY(0), 0, false, 1, distance)
      .has_value();
}

}  // namespace

void EnemySwoop::Begin() {
  if (!Monster()) return Fail();
  HaltAgent();
  // Must come before Landing, which probes for walls along the heading set here.
  GetTransform().SetForward(FlatDirectionTo(*TargetPos));
  const Vector3 start = Position().WithY(0), end = Landing();
  // The clip starts before the check below, so a monster that cannot leave its place still plays
  // it.
  Animate();
  if (Monster()->IsSelfStatic() || !RateFor(1)) return Fail();

  // Scales the rate for one unit a second by the ground speed needed: 6 units in 1.5 s take 4
  // times that rate. The lower bound keeps a moveTime of 0 from dividing by zero.
  const float rate = *RateFor(1) * Distance(start, end) / std::max(moveTime, Time::FixedStep);
  // Everything is captured by value and nothing through the task, because the flight may outlast
  // it. Height is set on the transform, while the ground part goes through the mover.
  const auto fly = [mover = Ref<MoveComponent>(Mover()), start, end, peak = height, rate](float t) {
    const Vector3 point = GameHelper::Parabola(start, end, peak, t);
    ExtensionMethods::SetPositionY(mover->GetTransform(), point.y);
    mover->Move(point.WithY(0), MoveType::DirectMove, nullptr, rate);
  };
  const Tween leap = Tweens::Between(0, 1, moveTime, fly, Mover()).SetEase(Ease::Linear);
  if (timing) leap.SetEase(timing->animationCurve);
}

// The probe reaches past the target by the monster's radius and the player's width: radii 0.5 and
// 0.4 with a target 5 away make 6.3. On a hit, the default AttackRange pulls the landing back to
// 4.2.
Vector3 EnemySwoop::Landing() const {
  const Vector3 end = TargetPos->WithY(0);
  const float room = Monster()->Radius() + 2 * PlayerRadius() + FlatDistanceTo(end);
  return IsWallAhead(GetTransform(), room) ? end - FlatDirectionTo(end) * AttackRange : end;
}

void EnemySwoop::Animate() const {
  const Ref<ClipPlayer> clips = GetComponentInChildren<ClipPlayer>();
  const Shared<ClipState> clip = clips ? clips->State(*animationName) : nullptr;
  // Without the clip the leap goes on unanimated.
  if (!clip) return;
  clip->SetSpeed(animSpeed);
  clips->Play(*animationName);
}

void UniformMotionAction::Begin() {
  if (!Monster()) return Fail();
  // offse lengthens only the path; the time and speed written below are worked out from distance
  // alone.
  const Vector3 target = Position() + GetTransform().Forward() * (*distance + offse);
  if (mode == UniformMotionMode::FixSpeed) {
    // Distance 10 at speed 5 writes a time of 2. A divisor of 0 writes 0 here and in the other
    // mode.
    time.Set(*speed != 0 ? *distance / *speed : 0);
    resultSpeed.Set(*speed);
  } else {
    resultSpeed.Set(*time != 0 ? *distance / *time : 0);
  }
  const std::optional<float> rate = RateFor(*speed);
  if (rate && !Monster()->IsSelfStatic()) Mover().Move(target, MoveType::DirectMove, SucceedWhenCalled(), *rate);
}

void DecelerateMotionAction::Begin() {
  if (!OwnActor()) return Fail();
  const float radius = OwnActor()->Radius();
  const std::optional<float> rate = RateFor(*startSpeed);
  // The space asked for is larger than the lunge: with radii 0.5 and 0.4 and a distance of 2, a
  // wall within 2.9 prevents a lunge of 1.3. Returning here is no failure.
  if (!rate || IsWallAhead(GetTransform(), radius + PlayerRadius() + *distance)) return;
  const Vector3 target = Position() + GetTransform().Forward() * (2 * PlayerRadius() + radius);
  Mover().Move(target, MoveType::DirectMove, SucceedWhenCalled(), *rate);
  if (curve) Mover().SetCurve(curve);
}

void ReflectDash::Begin() {
  if (!Monster()) return Fail();
  bouncesLeft_ = ReflectCount;
  lengthLeft_ = *maxLength;
  // Without a weapon the dash still bounces, but does not fire.
  weapon_ = *FirePos ? (*FirePos)->GetComponent<FireBase>() : nullptr;
}

TaskStatus ReflectDash::Step() {
  const std::optional<float> rate = RateFor(Speed);
  // bouncesLeft_ falls below 0 at the wall after the last bounce, so a ReflectCount of 5 allows
  // five turns and ends at the sixth wall.
  if (lengthLeft_ <= 0 || bouncesLeft_ < 0 || !rate) {
    Mover().Stop();
    return TaskStatus::Success;
  }
  // Length is used up by nominal speed and not by ground covered: at Speed 10, a step of 0.02 s
  // takes 0.2 even if something holds the monster back.
  lengthLeft_ -= Speed * Time::Delta();
  const Transform& own = GetTransform();
  BounceIfTouching(GameHelper::CheckCollider(Position().WithY(ChargeHeight), own.Forward(), Monster()->Radius(),
                                             bPierceMove, 3, Reach()));
  // In a corner the new way is blocked too.
  std::array<RaycastHit, 10> hits;
  // Probes along the heading as the first test left it. A corner can therefore cost two bounces in
  // one step.
  if (bouncesLeft_ >= 0)
    BounceIfTouching(
        GameHelper::CheckColliderWithHits(hits, Position().WithY(0.2f), own.Forward(), 0, bPierceMove, 1, Reach()));
  // The target lies one unit ahead and is set anew at each step, so the dash follows every turn at
  // once.
  Mover().Move(Position() + own.Forward(), MoveType::DirectMove, nullptr, *rate);
  return TaskStatus::Running;
}

// At the last wall, with bouncesLeft_ at 0, the heading stays but the weapon still fires. A
// heading of (1, 0, 1) against a normal of (-1, 0, 0) turns to (-1, 0, 1).
void ReflectDash::BounceIfTouching(const std::optional<RaycastHit>& wall) {
  if (!wall || wall->Distance >= Reach()) return;
  if (bouncesLeft_ > 0) GetTransform().SetForward(Reflect(GetTransform().Forward(), wall->Normal));
  if (weapon_) {
    // The running fire is shut first, so that each wall starts it afresh.
    weapon_->FireShut();
    weapon_->FireBegin(Monster()->ID, AttackType::NormalAttack);
  }
  --bouncesLeft_;
}

void PierceMove::Begin() {
  if (!Monster()) return Fail();
  speed_ = Monster()->BattleProperty.MoveSpeed();
}

TaskStatus PierceMove::Step() {
  const std::optional<float> rate = RateFor(speed_);
  // The 0.2 is slack on top of FireRange: with 3, it stops from 3.2 inwards. Losing the ability to
  // move also counts as success.
  if (!rate || FlatDistanceTo(PlayerPosition()) - *FireRange <= 0.2f) {
    Mover().Stop();
    return TaskStatus::Success;
  }
  Mover().Move(PlayerPosition(), MoveType::DirectMove, nullptr, *rate);
  return TaskStatus::Running;
}

TaskStatus MoveWithPos::Step() {
  // Measured on the ground, since the slide keeps its own height. Even an offce of 0 is met, as
  // the last step lands exactly on the point.
  if (FlatDistanceTo(target_) <= offce) return TaskStatus::Success;
  // The last step ends on the point, so that it cannot swing around it.
  GetTransform().SetPosition(MoveTowards(Position(), target_.WithY(Position().y), *Speed * Time::Delta()));
  return TaskStatus::Running;
}

void AIMoveToPlayer::Begin() {
  // Read once, so a change of SpeedRate during the walk has no effect until the next run.
  rate_ = SpeedRate.ValueOr(1);
  SucceedAfter(*Timer);
}

TaskStatus AIMoveToPlayer::Step() {
  if (!GameHelper::Player() || !Monster()) return TaskStatus::Failure;
  // Within the stop distance no new order is given, but the task keeps waiting for its timer and
  // takes up the chase again if the player moves off.
  if (FlatDistanceTo(PlayerPosition()) > StopDIstance) {
    Mover().Move(PlayerPosition().WithY(0), MoveType::SeekMove, nullptr, rate_);
    Mover().SetStopDistance(StopDIstance);
  }
  return Result();
}

DESCRIBE(EnemySwoop) {
  using T = EnemySwoop;
  type.Inherits<MonsterTask>()
      .Fields<&T::TargetPos, &T::animationName, &T::animSpeed, &T::height, &T::moveTime, &T::AttackRange>()
      .Field<&T::timing>("动画曲线文件");
}

DESCRIBE(UniformMotionAction) {
  using T = UniformMotionAction;
  type.Inherits<MonsterTask>()
      .Fields<&T::mode, &T::direction, &T::distance, &T::time, &T::speed, &T::offse, &T::resultSpeed>();
}

DESCRIBE(DecelerateMotionAction) {
  using T = DecelerateMotionAction;
  type.Inherits<MonsterTask>().Fields<&T::startSpeed, &T::direction, &T::distance>().Field<&T::curve>("减速动画曲线");
}

DESCRIBE(ReflectDash) {
  using T = ReflectDash;
  type.Inherits<MonsterTask>()
      .Fields<&T::Speed, &T::ReflectCount, &T::distance, &T::FirePos, &T::bPierceMove>()
      .Field<&T::maxLength>("最大距离");
}

DESCRIBE(PierceMove) { type.Inherits<MonsterTask>().Fields<&PierceMove::FireRange>(); }

DESCRIBE(MoveWithPos) {
  type.Inherits<MonsterTask>().Fields<&MoveWithPos::TargetPos, &MoveWithPos::Speed, &MoveWithPos::offce>();
}

DESCRIBE(AIMoveToPlayer) {
  using T = AIMoveToPlayer;
  type.Inherits<MonsterTask>().Fields<&T::StopDIstance, &T::Timer, &T::SpeedRate>();
}
