#pragma once
#include <cmath>
#include <cstdint>

namespace engine {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegreesToRadians = Pi / 180.0f;
inline constexpr float RadiansToDegrees = 180.0f / Pi;

// The three roundings stop at the ends of the integer's range, and give 0 for NaN.
inline int32_t Truncate(double value) {
  return value >= INT32_MAX   ? INT32_MAX
         : value <= INT32_MIN ? INT32_MIN
         : value == value     ? static_cast<int32_t>(value)
                              : 0;
}
inline int32_t RoundHalfEven(double value) { return Truncate(std::nearbyint(value)); }
// Halves go away from zero.
inline int32_t RoundHalfUp(double value) { return Truncate(std::round(value)); }
inline int32_t FloorToInt(double value) { return Truncate(std::floor(value)); }
inline int32_t CeilToInt(double value) { return Truncate(std::ceil(value)); }

// Unlike std::clamp, it takes bounds in the wrong order.
template <class T>
constexpr T Clamp(T value, T least, T most) {
  return value < least ? least : value > most ? most : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0.0f, 1.0f); }

// For floats, vectors and colours.
template <class T>
constexpr T LerpUnclamped(T from, T to, float t) {
  return from + (to - from) * t;
}
template <class T>
constexpr T Lerp(T from, T to, float t) {
  return LerpUnclamped(from, to, Clamp01(t));
}
constexpr float InverseLerp(float from, float to, float value) {
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}

// `value` wrapped into 0..length, and going there and back in it.
float Repeat(float value, float length);
float PingPong(float value, float length);
// The shortest turn from one angle to another, in degrees.
float DeltaAngle(float from, float to);
float MoveTowards(float from, float to, float mostStep);
// Follows `target` like a critically damped spring that needs about `smoothTime`.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime);
bool Approximately(float a, float b);
// Smooth noise in 0..1.
float PerlinNoise(float x, float y);

}  // namespace engine
