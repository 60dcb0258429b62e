/*
 * Writes range, angle and hit rate into a FlameSpraySystem and leaves other kinds of fire alone.
 */
#include "battle/objects/devices/FlameTuning.h"

#include "battle/weapons/special/FlameSpraySystem.h"

void TuneFlame(engine::Ref<FireBase> fire, float range, float angle, float atkSpeed) {
  const engine::Ref<FlameSpraySystem> flame = fire.As<FlameSpraySystem>();
  if (!flame) return;
  flame->CurConfig._DetectMaxDistance = range;
  flame->CurConfig._DetectAngle = angle;
  // 5 hits a second give 0.2 seconds between hits; zero or less keeps the old interval.
  if (atkSpeed > 0) flame->mDamageCD = 1 / atkSpeed;
}
