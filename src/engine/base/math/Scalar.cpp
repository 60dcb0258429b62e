/*
 * Wraps, steps and smooths single numbers. PingPong and DeltaAngle build on Repeat, whose floor
 * also brings negative values into range.
 */
#include "engine/base/math/Scalar.h"

#include <algorithm>
#include <glm/gtc/noise.hpp>

namespace engine {

float Repeat(float value, float length) {
  return length > 0 ? Clamp(value - std::floor(value / length) * length, 0.0f, length) : 0;
}

// With length 10, 13 comes back as 10 - |13 - 10| = 7.
float PingPong(float value, float length) { return length - std::abs(Repeat(value, 2 * length) - length); }

// From 350 to 10, Repeat(-340, 360) gives 20; the other way, 340 becomes -20.
float DeltaAngle(float from, float to) {
  const float turn = Repeat(to - from, 360);
  return turn > 180 ? turn - 360 : turn;
}

float MoveTowards(float from, float to, float mostStep) {
  return std::abs(to - from) <= mostStep ? to : from + (to > from ? mostStep : -mostStep);
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime) {
  const float rate = 2 / std::max(smoothTime, 1e-4f);
  const float decay = std::exp(-rate * deltaTime);
  const float gap = current - target;
  const float push = (velocity + rate * gap) * deltaTime;
  const float newGap = (gap + push) * decay;
  // A change of sign means the target was passed, so it stops there with no velocity left.
  const bool overshoots = gap * newGap < 0;
  velocity = overshoots ? 0 : (velocity - rate * push) * decay;
  return overshoots ? target : target + newGap;
}

bool Approximately(float a, float b) { return a == b || std::abs(a - b) < 1e-6f * std::max(std::abs(a), std::abs(b)); }

float PerlinNoise(float x, float y) { return Clamp01(0.5f + 0.5f * glm::perlin(glm::vec2(x, y))); }

}  // namespace engine
