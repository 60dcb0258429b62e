/*
 * Warns of an attack on the floor and holds the task until the warning is over. The stripe reports
 * its own end through a callback, while the circles run on a timer started with SucceedAfter.
 * FollowUp also steers the monster at the player during that time and may end early on contact.
 */
#include "battle/ai/attacks/Warnings.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/ai/ActionHelper.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/StaticDataUtils.h"
#include "data/helpers/ConfiguredEffects.h"
#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void TrajectoryWarningAction::Begin() {
  if (!Monster() || !GameHelper::Player()) return Fail();
  // The default is written into the variable itself, so later readers of it get the common stripe
  // too.
  if (!*prefab) prefab.Set(StaticDataUtils::Instance()->EffectConfigData->trajectoryEffect);
  const float distance = FlatDistanceTo(PlayerPosition());
  // The gap between the two outlines, never negative: centres 6 apart with radii 1 and 0.5 leave
  // 4.5.
  resultUniformDistance.Set(std::max(distance - Monster()->Radius() - PlayerRadius(), 0.f));
  resultDirection.Set(FlatDirectionTo(PlayerPosition()));
  if (!keepsLength) resultLength.Set(distance + *stopRange);

  KeepRunning();
  // The reference is dropped before the task succeeds, so End finds no stripe to remove after a
  // normal finish. It only clears one that was cut short while growing.
  const Callback<> onGrown = InThisRun([this] {
    growing_ = nullptr;
    Succeed();
  });
  growing_ = ActionHelper::CreatTrajectoryWarning(*prefab, GetTransform(), *width, *resultLength, *resultDirection,
                                                  *creatTime, onGrown);
}

void TrajectoryWarningAction::End() {
  // A stripe cannot leave a monster that is being switched off or destroyed.
  const Ref<SceneObject> stripe = std::exchange(growing_, nullptr);
  if (!stripe) return;
  Owner().ActiveInHierarchy() ? ObjectPool::Instance().RecycleObj(stripe) : stripe->Destroy();
}

// With a time of 0 or less nothing is drawn, yet the result is still true, as false stands only
// for the missing effect.
bool CircleWarning::ShowCircle(bool follows) const {
  if (!StaticDataUtils::Instance()->EffectConfigData->moveCircleEffect) return false;
  if (*time > 0) GameHelper::PlayMoveCircleEffect(Position(), *range, *time, follows ? &GetTransform() : nullptr);
  return true;
}

void FollowUp::Begin() {
  if (!Monster()) return Fail();
  // Contact is when the centres are as close as both radii together; without a radius of its own
  // the monster counts as a point.
  touching_ = PlayerRadius() + SizeRadius().value_or(0);
  // The result is ignored on purpose of the chase: it runs its full time even without a circle to
  // show.
  ShowCircle(true);
  SucceedAfter(*time);
}

TaskStatus FollowUp::Step() {
  if (FlatDistanceTo(PlayerPosition()) <= touching_) {
    Mover().Stop();
    return TaskStatus::Success;
  }
  // Without a rate no new order is given this step, but the timer goes on. The target is renewed
  // at each step because the player moves.
  if (const std::optional<float> rate = RateFor(*velocity))
    Mover().Move(PlayerPosition(), MoveType::SeekMove, nullptr, *rate);
  return Result();
}

DESCRIBE(TrajectoryWarningAction) {
  using T = TrajectoryWarningAction;
  type.Inherits<MonsterTask>()
      .Fields<&T::prefab, &T::width, &T::stopRange, &T::creatTime, &T::resultLength, &T::resultDirection,
              &T::resultUniformDistance>()
      .Field<&T::keepsLength>("固定距离");
}

DESCRIBE(CircleWarning) { type.Inherits<MonsterTask>().Fields<&CircleWarning::range, &CircleWarning::time>(); }
DESCRIBE(TimeCircleWarning) { type.Inherits<CircleWarning>().Fields<&TimeCircleWarning::bSelfParent>(); }
DESCRIBE(FollowUp) { type.Inherits<CircleWarning>().Fields<&FollowUp::velocity>(); }
