#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/loop/Time.h"
#include "game/progress/properties/FloatCalculator.h"

// The modifiers of the seconds between two hits of a beam or a flame. They take their base at their first use.
inline FloatCalculator& DamageInterval(engine::Shared<FloatCalculator>& stack, float base) {
  if (!stack) stack = std::make_shared<FloatCalculator>(base, engine::Time::FixedStep, FloatCalculator::Unbounded);
  return *stack;
}
