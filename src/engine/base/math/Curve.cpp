/*
 * Builds curves and evaluates them as cubic pieces between neighbouring keys. Evaluate wraps the
 * time, finds the keys around it and blends their values and slopes. It relies on Keys being in
 * order of time, which AddKey preserves but direct changes to Keys must see to.
 */
#include "engine/base/math/Curve.h"

#include <algorithm>

#include "engine/base/math/Scalar.h"
#include "engine/base/types/Describe.h"

namespace engine {

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
  const float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
  return {{{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}}};
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
  return {{{fromTime, fromValue}, {toTime, toValue}}};
}

float Curve::Evaluate(float time) const {
  if (Keys.empty()) return 0;
  const float start = Keys.front().Time;
  // A single key leaves a length of 0, for which Repeat and PingPong return 0, so time becomes
  // `start`.
  if (Wrap == CurveWrap::Loop) time = start + Repeat(time - start, EndTime() - start);
  if (Wrap == CurveWrap::PingPong) time = start + PingPong(time - start, EndTime() - start);

  const auto next = std::ranges::find_if(Keys, [time](const Keyframe& key) { return key.Time > time; });
  // Must precede next[-1], which needs an earlier key.
  if (next == Keys.begin()) return next->Value;
  const Keyframe& last = next[-1];
  if (next == Keys.end() || std::isinf(last.OutTangent) || std::isinf(next->InTangent)) return last.Value;

  const float span = next->Time - last.Time;
  const float t = (time - last.Time) / span;
  const float rest = 1 - t;
  // The first term eases between the values, the second adds the slopes. From (0, 0) to (2, 10) at
  // time 0.5, t is 0.25: flat tangents give 1.5625, and slopes of 5 add 0.9375 to make the linear
  // 2.5.
  return last.Value + (next->Value - last.Value) * t * t * (3 - 2 * t) +
         span * t * rest * (last.OutTangent * rest - next->InTangent * t);
}

void Curve::AddKey(Keyframe key) { Keys.insert(std::ranges::upper_bound(Keys, key.Time, {}, &Keyframe::Time), key); }

DESCRIBE(Keyframe) {
  type.Fields<&Keyframe::Time, &Keyframe::Value, &Keyframe::InTangent, &Keyframe::OutTangent>()
      .Constructor<float, float, float, float>()
      .Defaults({0.0f, 0.0f});
}

DESCRIBE(Curve) {
  type.Fields<&Curve::Keys, &Curve::Wrap>()
      .Properties<&Curve::EndTime>()
      .Methods<&Curve::Linear, &Curve::EaseInOut, &Curve::Evaluate, &Curve::AddKey>();
}

}  // namespace engine
