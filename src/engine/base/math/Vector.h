#pragma once
// Space is left-handed: x right, y up, z forward. Angles are in degrees. Comparing vectors is exact.
#include <string>

#include "engine/base/math/Scalar.h"
#include "engine/base/types/Described.h"

namespace engine {

struct Vector2 {
  float x = 0, y = 0;

  static const Vector2 Zero, One, Up, Right;

  float SqrMagnitude() const { return x * x + y * y; }
  float Magnitude() const { return std::sqrt(SqrMagnitude()); }
  // Zero stays zero.
  Vector2 Normalized() const;
  std::string ToString() const;

  constexpr Vector2 operator+(Vector2 v) const { return {x + v.x, y + v.y}; }
  constexpr Vector2 operator-(Vector2 v) const { return {x - v.x, y - v.y}; }
  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
  constexpr Vector2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
  friend constexpr Vector2 operator*(float factor, Vector2 v) { return v * factor; }
  Vector2& operator+=(Vector2 v) { return *this = *this + v; }
  Vector2& operator-=(Vector2 v) { return *this = *this - v; }
  Vector2& operator*=(float factor) { return *this = *this * factor; }
  bool operator==(const Vector2&) const = default;

  DESCRIBED(Vector2)
};
inline constexpr Vector2 Vector2::Zero{0, 0}, Vector2::One{1, 1}, Vector2::Up{0, 1}, Vector2::Right{1, 0};

struct Vector3 {
  float x = 0, y = 0, z = 0;

  static const Vector3 Zero, One, Up, Down, Right, Left, Forward, Back, Infinite;

  float SqrMagnitude() const { return x * x + y * y + z * z; }
  float Magnitude() const { return std::sqrt(SqrMagnitude()); }
  // Zero stays zero.
  Vector3 Normalized() const;
  bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }
  constexpr Vector3 WithX(float value) const { return {value, y, z}; }
  constexpr Vector3 WithY(float value) const { return {x, value, z}; }
  constexpr Vector3 WithZ(float value) const { return {x, y, value}; }
  constexpr Vector2 XY() const { return {x, y}; }
  constexpr Vector2 XZ() const { return {x, z}; }
  std::string ToString() const;

  constexpr Vector3 operator+(Vector3 v) const { return {x + v.x, y + v.y, z + v.z}; }
  constexpr Vector3 operator-(Vector3 v) const { return {x - v.x, y - v.y, z - v.z}; }
  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
  constexpr Vector3 operator/(float divisor) const { return {x / divisor, y / divisor, z / divisor}; }
  friend constexpr Vector3 operator*(float factor, Vector3 v) { return v * factor; }
  Vector3& operator+=(Vector3 v) { return *this = *this + v; }
  Vector3& operator-=(Vector3 v) { return *this = *this - v; }
  Vector3& operator*=(float factor) { return *this = *this * factor; }
  bool operator==(const Vector3&) const = default;

  DESCRIBED(Vector3)
};
inline constexpr Vector3 Vector3::Zero{0, 0, 0}, Vector3::One{1, 1, 1}, Vector3::Up{0, 1, 0}, Vector3::Down{0, -1, 0},
    Vector3::Right{1, 0, 0}, Vector3::Left{-1, 0, 0}, Vector3::Forward{0, 0, 1}, Vector3::Back{0, 0, -1},
    Vector3::Infinite{INFINITY, INFINITY, INFINITY};

struct Vector4 {
  float x = 0, y = 0, z = 0, w = 0;

  constexpr Vector4 operator+(Vector4 v) const { return {x + v.x, y + v.y, z + v.z, w + v.w}; }
  constexpr Vector4 operator-(Vector4 v) const { return {x - v.x, y - v.y, z - v.z, w - v.w}; }
  constexpr Vector4 operator*(float factor) const { return {x * factor, y * factor, z * factor, w * factor}; }
  bool operator==(const Vector4&) const = default;

  DESCRIBED(Vector4)
};

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// Cross(forward, other).y is above 0 when `other` lies to the right.
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
// Component by component.
constexpr Vector2 Scale(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
constexpr Vector3 Scale(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
Vector3 Min(Vector3 a, Vector3 b);
Vector3 Max(Vector3 a, Vector3 b);
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Magnitude(); }
inline float Distance(Vector3 a, Vector3 b) { return (a - b).Magnitude(); }
// Closer than a hundred-thousandth.
inline bool Approximately(Vector3 a, Vector3 b) { return (a - b).SqrMagnitude() < 1e-10f; }

// 0 to 180; 0 when one of them is zero.
float Angle(Vector3 from, Vector3 to);
// Positive when the turn is clockwise, looking from the tip of `axis`.
float SignedAngle(Vector3 from, Vector3 to, Vector3 axis);
// The unit axis about which `from` turns towards `to`.
Vector3 AxisBetween(Vector3 from, Vector3 to);
Vector3 Reflect(Vector3 direction, Vector3 normal);
Vector3 Project(Vector3 vector, Vector3 onto);
Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal);
Vector3 ClampMagnitude(Vector3 vector, float most);
Vector3 MoveTowards(Vector3 from, Vector3 to, float mostStep);
// Turns the direction and blends the length.
Vector3 Slerp(Vector3 from, Vector3 to, float t);
Vector3 RotateTowards(Vector3 from, Vector3 to, float mostRadians, float mostLengthChange);
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float deltaTime);

}  // namespace engine
