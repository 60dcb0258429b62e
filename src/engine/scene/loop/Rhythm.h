#pragma once
#include <algorithm>
#include <cmath>

#include "engine/scene/loop/Time.h"

// For what each frame does a part of, and what must come out the same at every frame rate.
namespace engine::Rhythm {

// What a timer that has reached its period begins the next one with. What a stall has lost is not made up for.
inline float Overrun(float passed, float period) { return std::clamp(passed - period, 0.0f, Time::Delta()); }

// The part of its way that something covers in `seconds` when it covers `share` of what is left in each 1/60 s.
inline float ShareIn(float seconds, float share) { return 1 - std::pow(1 - share, seconds * 60); }

}  // namespace engine::Rhythm
