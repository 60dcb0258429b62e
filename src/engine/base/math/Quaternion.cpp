/*
 * Builds, converts and blends rotations. AngleAxis is the base for Euler and FromToRotation, while
 * LookRotation and the blends go through glm and come back normalized by FromGlm. Angle measures
 * the turn between two rotations, and RotateTowards uses it to choose how far Slerp goes.
 */
#include "engine/base/math/Quaternion.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

// This glm constructor takes w first, unlike the struct.
glm::quat ToGlm(Quaternion q) { return {q.w, q.x, q.y, q.z}; }
Quaternion FromGlm(glm::quat q) { return Quaternion{q.x, q.y, q.z, q.w}.Normalized(); }

// Maps atan2's -180..180 to a full turn: -90 becomes 270. Tiny negatives become 0 instead of
// nearly 360, and adding 0.0f clears a negative zero.
float FullTurnDegrees(double radians) {
  const auto degrees = static_cast<float>(glm::degrees(radians));
  return degrees < -1e-4f ? degrees + 360 : std::max(degrees, 0.0f) + 0.0f;
}

}  // namespace

Quaternion Quaternion::Euler(Vector3 degrees) {
  return AngleAxis(degrees.y, Vector3::Up) * AngleAxis(degrees.x, Vector3::Right) *
         AngleAxis(degrees.z, Vector3::Forward);
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
  axis = axis.Normalized();
  // Normalized returns exactly Zero for a very short axis, so this comparison is enough.
  if (axis == Vector3::Zero) return Identity;
  const float half = degrees * DegreesToRadians / 2;
  axis *= std::sin(half);
  return {axis.x, axis.y, axis.z, std::cos(half)};
}

Quaternion Quaternion::LookRotation(Vector3 forward, Vector3 up) {
  forward = forward.Normalized();
  if (forward == Vector3::Zero) return Identity;
  const Vector3 right = Cross(up.Normalized(), forward).Normalized();
  if (right == Vector3::Zero) return FromToRotation(Vector3::Forward, forward);
  // Replaces the given `up`, which may lean, by one at right angles to both other axes, as
  // quat_cast needs a pure rotation.
  up = Cross(forward, right);
  return FromGlm(
      glm::quat_cast(glm::mat3(right.x, right.y, right.z, up.x, up.y, up.z, forward.x, forward.y, forward.z)));
}

Quaternion Quaternion::FromToRotation(Vector3 from, Vector3 to) {
  return AngleAxis(Angle(from, to), AxisBetween(from, to));
}

// Undoes the order of Euler by reading the matrix columns, which are the turned axes. `level` is
// the horizontal length of the turned z axis and never negative, so pitch stays within 90 degrees
// of 0.
Vector3 Quaternion::EulerAngles() const {
  const glm::dmat3 m = glm::mat3_cast(glm::normalize(glm::dquat(w, x, y, z)));
  const double level = std::hypot(m[2].x, m[2].z);
  const float pitch = FullTurnDegrees(std::atan2(-m[2].y, level));
  // Looking straight up or down, yaw and roll are one turn; it counts as yaw.
  if (level < 1e-5) return {pitch, FullTurnDegrees(std::atan2(-m[0].z, m[0].x)), 0};
  return {pitch, FullTurnDegrees(std::atan2(m[2].x, m[2].z)), FullTurnDegrees(std::atan2(m[0].y, m[1].y))};
}

Quaternion Quaternion::Normalized() const {
  const float length = std::sqrt(x * x + y * y + z * z + w * w);
  return length == 0 ? Identity : Quaternion{x / length, y / length, z / length, w / length};
}

float Angle(Quaternion from, Quaternion to) {
  const Quaternion turn = from.Inverse() * to;
  // q and -q are the same rotation; the absolute w picks the smaller turn, at most 180 degrees.
  return 2 * std::atan2(Vector3{turn.x, turn.y, turn.z}.Magnitude(), std::abs(turn.w)) * RadiansToDegrees;
}

Quaternion Slerp(Quaternion from, Quaternion to, float t) {
  return FromGlm(glm::slerp(ToGlm(from), ToGlm(to), Clamp01(t)));
}

Quaternion Lerp(Quaternion from, Quaternion to, float t) {
  t = Clamp01(t);
  // Flips the sign of `to` when it lies on the far side, so the blend takes the shorter way.
  const float side = glm::dot(ToGlm(from), ToGlm(to)) < 0 ? -1.0f : 1.0f;
  return FromGlm(ToGlm(from) * (1 - t) + ToGlm(to) * (side * t));
}

Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees) {
  const float angle = Angle(from, to);
  // Of 90 degrees with a limit of 30 it goes a third. The test for 0 prevents a division by zero
  // when mostDegrees is negative.
  return angle <= mostDegrees || angle == 0 ? to : Slerp(from, to, mostDegrees / angle);
}

DESCRIBE(Quaternion) {
  using Q = Quaternion;
  type.Fields<&Q::x, &Q::y, &Q::z, &Q::w>()
      .State<&Q::Identity>()
      .Constructor<float, float, float, float>()
      .Properties<&Q::EulerAngles>()
      .Methods<Overload<Q(Vector3)>(&Q::Euler), Overload<Q(float, float, float)>(&Q::Euler), &Q::AngleAxis,
               &Q::FromToRotation, &Q::Inverse, Overload<Q(Q, Q, float)>(&Slerp), &Q::LookRotation>()
      .Defaults({Vector3::Up});
}

}  // namespace engine
