#pragma once
#include <vector>

#include "engine/base/types/Described.h"

namespace engine {

// Tangents are slopes. An infinite one holds the earlier key's value until the next key.
struct Keyframe {
  float Time = 0;
  float Value = 0;
  float InTangent = 0;
  float OutTangent = 0;

  DESCRIBED(Keyframe)
};

DESCRIBED_ENUM(CurveWrap, Clamp, Loop, PingPong);

// A smooth function through keys that stand in order of time.
struct Curve {
  std::vector<Keyframe> Keys;
  CurveWrap Wrap = CurveWrap::Clamp;  // outside the keys

  static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
  static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

  // 0 without keys.
  float Evaluate(float time) const;
  // The time of the last key.
  float EndTime() const { return Keys.empty() ? 0 : Keys.back().Time; }
  void AddKey(Keyframe key);

  DESCRIBED(Curve)
};

}  // namespace engine
