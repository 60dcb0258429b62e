#pragma once
#include "engine/base/math/Vector.h"

namespace engine {

// A rotation. `a * b` turns by b first.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  static const Quaternion Identity;

  // Turned about z, then x, then y. A positive y turns to the right, a positive x downwards.
  static Quaternion Euler(Vector3 degrees);
  static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
  static Quaternion AngleAxis(float degrees, Vector3 axis);
  // No rotation for a zero `forward`.
  static Quaternion LookRotation(Vector3 forward, Vector3 up = Vector3::Up);
  static Quaternion FromToRotation(Vector3 from, Vector3 to);

  // Each in 0..360.
  Vector3 EulerAngles() const;
  constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
  Quaternion Normalized() const;
  bool IsFinite() const { return std::isfinite(x + y + z + w); }

  constexpr Quaternion operator*(Quaternion q) const {
    return {w * q.x + x * q.w + y * q.z - z * q.y, w * q.y + y * q.w + z * q.x - x * q.z,
            w * q.z + z * q.w + x * q.y - y * q.x, w * q.w - x * q.x - y * q.y - z * q.z};
  }
  constexpr Vector3 operator*(Vector3 v) const {
    const Vector3 twice = Cross({x, y, z}, v) * 2;
    return v + twice * w + Cross({x, y, z}, twice);
  }
  bool operator==(const Quaternion&) const = default;

  DESCRIBED(Quaternion)
};
inline constexpr Quaternion Quaternion::Identity{};

// All take the shorter way.
float Angle(Quaternion from, Quaternion to);
Quaternion Slerp(Quaternion from, Quaternion to, float t);
Quaternion Lerp(Quaternion from, Quaternion to, float t);
Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees);

}  // namespace engine
