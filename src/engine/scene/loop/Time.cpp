/*
 * Reads game time from the shared gameClock and changes only its scale. Now and Delta give the
 * fixed step's values while InFixedStep is set, so the same call suits both kinds of step.
 */
#include "engine/scene/loop/Time.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

namespace engine {

using detail::gameClock;

float Time::Now() { return static_cast<float>(gameClock.Current()); }
float Time::Delta() { return gameClock.InFixedStep ? FixedStep : gameClock.Delta; }
float Time::SmoothDelta() { return gameClock.SmoothDelta; }
float Time::RealNow() { return static_cast<float>(gameClock.RealNow); }
float Time::RealDelta() { return gameClock.RealDelta; }
float Time::Scale() { return gameClock.Scale; }
int Time::FrameCount() { return gameClock.Frame; }
bool Time::InFixedStep() { return gameClock.InFixedStep; }

void Time::SetScale(float scale) {
  // The range test is negated so that NaN, which fails both comparisons, is refused too; the old
  // scale then stays.
  if (!(scale >= 0 && scale <= 100)) return Log::Error("The time scale must lie between 0 and 100, not at {0}", scale);
  gameClock.Scale = scale;
}

DESCRIBE_NAMESPACE(engine::Time) {
  type.State<&Time::FixedStep>()
      .Properties<&Time::Now, &Time::Delta, &Time::SmoothDelta, &Time::RealNow, &Time::RealDelta, &Time::FrameCount>()
      .Property<&Time::Scale, &Time::SetScale>();
}

}  // namespace engine
