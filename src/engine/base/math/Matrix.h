#pragma once
#include "engine/base/math/Quaternion.h"

namespace engine {

// Four columns, as OpenGL takes them. `a * b` applies b first.
struct Matrix4 {
  Vector4 Columns[4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

  // Scales, then rotates, then moves.
  static Matrix4 Compose(Vector3 position, Quaternion rotation, Vector3 scale);

  // All zero where there is no inverse.
  Matrix4 Inverse() const;
  Vector3 Translation() const { return {Columns[3].x, Columns[3].y, Columns[3].z}; }
  // Without the division that a projection needs.
  Vector3 MultiplyPoint(Vector3 point) const { return MultiplyVector(point) + Translation(); }
  Vector3 MultiplyVector(Vector3 v) const {
    const Vector4 result = Columns[0] * v.x + Columns[1] * v.y + Columns[2] * v.z;
    return {result.x, result.y, result.z};
  }

  Vector4 operator*(Vector4 v) const {
    return Columns[0] * v.x + Columns[1] * v.y + Columns[2] * v.z + Columns[3] * v.w;
  }
  Matrix4 operator*(const Matrix4& m) const {
    return {{*this * m.Columns[0], *this * m.Columns[1], *this * m.Columns[2], *this * m.Columns[3]}};
  }
  bool operator==(const Matrix4&) const = default;
};

}  // namespace engine
