/*
 * Throws what touches the pad along an arc ahead of it, then rests for a cooldown that the fixed
 * step counts down. OnTriggerEnter decides who flies: a player who is not rolling goes at once, a
 * rolling one only if still there after a short wait, and other objects by their tag. Bounce
 * carries out each throw and restarts the cooldown.
 */
#include "battle/objects/traps/BouncingBoard.h"

#include "battle/actors/PlayerActor.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/loop/Waits.h"
#include "engine/tween/Tweens.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/values/Geometry.h"

using namespace engine;

void BouncingBoard::OnFixedStep() {
  // The count begins at 0.5, so a new pad ignores contacts for its first half second.
  if (runtimeCoolDowmTime > 0) runtimeCoolDowmTime -= Time::Delta();
}

void BouncingBoard::OnTriggerEnter(Collider& other) {
  if (runtimeCoolDowmTime > 0) return;
  // The root is what gets moved, while the tags are read from the touching collider's own object.
  Transform& unit = other.GetTransform().Root();
  if (other.Owner().HasTag("Player")) {
    const Ref<PlayerActor> player = unit.GetComponent<PlayerActor>();
    if (!player || player->BehaviorState != PlayerBehaviorState::Roll) return Bounce(unit);
    tempPlayer = unit.Owner();
    StartRoutine(BounceIfStillHere());
  }
  if (std::ranges::count(exTags, other.Owner().Tag()) > 0) Bounce(unit);
}

Routine BouncingBoard::BounceIfStillHere() {
  co_await Seconds(bouncingReactionTime);
  // OnTriggerExit empties tempPlayer, so a roll that has left the pad within the reaction time
  // ends here without a throw.
  if (tempPlayer) Bounce(tempPlayer->GetTransform());
}

void BouncingBoard::Bounce(Transform& unit) {
  if (PS) {
    // Stopping first lets an effect that is still running from the last throw begin anew.
    ExtensionMethods::StopAllEffect(PS);
    ExtensionMethods::StartAllEffect(PS);
  }
  runtimeCoolDowmTime = coolDowmTime;
  // The arc starts at the pad's own position, wherever on the pad the unit was touched.
  const Vector3 start = GetTransform().Position(), end = start + GetTransform().Forward() * distance;
  const auto fly = [&unit, start, end, apex = height](float share) {
    unit.SetPosition(GameHelper::Parabola(start, end, apex, share));
  };
  const Tween flight = Tweens::Between(0, 1, bouncingtime, fly, unit).SetEase(Ease::Linear);
  // The linear ease stays in force unless the flag is set and a curve object is present.
  if (diyCurve && animCurveObject) flight.SetEase(animCurveObject->animationCurve);
}

DESCRIBE(BouncingBoard) {
  using T = BouncingBoard;
  type.Inherits<Component>()
      .Fields<&T::distance, &T::height, &T::bouncingtime, &T::coolDowmTime, &T::diyCurve, &T::ease, &T::animCurveObject,
              &T::PS, &T::exTags, &T::bouncingReactionTime>()
      .State<&T::runtimeCoolDowmTime, &T::tempPlayer>();
}
