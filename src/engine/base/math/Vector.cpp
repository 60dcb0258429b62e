/*
 * Vector maths on top of Magnitude, Dot and Cross, with reflection entries. Normalized yields Zero
 * for very short vectors, and the turning functions test for that length before they rely on a
 * direction. Slerp and RotateTowards work out an angle and a length separately and leave the turn
 * itself to TurnedTowards, which takes its axis from AxisBetween.
 */
#include "engine/base/math/Vector.h"

#include <algorithm>

#include "engine/base/math/Quaternion.h"
#include "engine/base/text/Format.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

// At or below this length a vector counts as having no direction. Quaternion code compares
// normalized vectors with Zero and so depends on it.
constexpr float Tiny = 1e-5f;

// Turns the direction of `from` by `degrees` towards `to`, then gives it the new length. Callers
// keep the angle within Angle(from, to), or the result would pass `to`.
Vector3 TurnedTowards(Vector3 from, Vector3 to, float degrees, float length) {
  return Quaternion::AngleAxis(degrees, AxisBetween(from, to)) * from.Normalized() * length;
}

}  // namespace

Vector2 Vector2::Normalized() const {
  const float length = Magnitude();
  return length > Tiny ? *this / length : Zero;
}

Vector3 Vector3::Normalized() const {
  const float length = Magnitude();
  return length > Tiny ? *this / length : Zero;
}

std::string Vector2::ToString() const { return Format("({0:F2}, {1:F2})", x, y); }
std::string Vector3::ToString() const { return Format("({0:F2}, {1:F2}, {2:F2})", x, y, z); }

Vector3 Min(Vector3 a, Vector3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
Vector3 Max(Vector3 a, Vector3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }

float Angle(Vector3 from, Vector3 to) {
  // A zero vector has no angle and gives 0.
  if (from.SqrMagnitude() * to.SqrMagnitude() == 0) return 0;
  // Cross and Dot both scale with the two lengths, so neither vector needs normalizing; the result
  // is 0..180.
  return std::atan2(Cross(from, to).Magnitude(), Dot(from, to)) * RadiansToDegrees;
}

// Only the sign depends on `axis`. A dot product of 0, as for opposite vectors, keeps the angle
// positive.
float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) {
  return Dot(axis, Cross(from, to)) < 0 ? -Angle(from, to) : Angle(from, to);
}

// Always returns a unit axis. For opposite horizontal vectors the cross product vanishes and Up
// serves; if `from` is vertical too, both candidates vanish and Right is left.
Vector3 AxisBetween(Vector3 from, Vector3 to) {
  from = from.Normalized();
  // Along one line any perpendicular axis serves; on the floor plane that should be the vertical.
  for (const Vector3 axis : {Cross(from, to.Normalized()), ProjectOnPlane(Vector3::Up, from)}) {
    if (axis.Magnitude() > Tiny) return axis.Normalized();
  }
  return Vector3::Right;
}

Vector3 Reflect(Vector3 direction, Vector3 normal) { return direction - normal * (2 * Dot(direction, normal)); }

Vector3 Project(Vector3 vector, Vector3 onto) {
  // The check avoids dividing by zero; ProjectOnPlane with a zero normal then returns the vector
  // unchanged.
  return onto.SqrMagnitude() > 0 ? onto * (Dot(vector, onto) / onto.SqrMagnitude()) : Vector3::Zero;
}

Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal) { return vector - Project(vector, normal); }

Vector3 ClampMagnitude(Vector3 vector, float most) {
  return vector.Magnitude() > most ? vector.Normalized() * most : vector;
}

Vector3 MoveTowards(Vector3 from, Vector3 to, float mostStep) {
  const float distance = Distance(from, to);
  // Testing for 0 separately matters when mostStep is negative, as the division would otherwise be
  // by zero.
  return distance == 0 || distance <= mostStep ? to : from + (to - from) * (mostStep / distance);
}

Vector3 Slerp(Vector3 from, Vector3 to, float t) {
  if (from.Magnitude() <= Tiny || to.Magnitude() <= Tiny) return Lerp(from, to, t);
  // Halfway between perpendicular vectors of lengths 1 and 3, it turns 45 degrees and has length
  // 2.
  return TurnedTowards(from, to, Angle(from, to) * Clamp01(t), Lerp(from.Magnitude(), to.Magnitude(), t));
}

Vector3 RotateTowards(Vector3 from, Vector3 to, float mostRadians, float mostLengthChange) {
  if (from.Magnitude() <= Tiny || to.Magnitude() <= Tiny) return MoveTowards(from, to, mostLengthChange);
  // Angle is in degrees and the limit in radians, hence the conversion. Turn and length have
  // separate limits, so one may arrive before the other.
  return TurnedTowards(from, to, std::min(Angle(from, to), mostRadians * RadiansToDegrees),
                       MoveTowards(from.Magnitude(), to.Magnitude(), mostLengthChange));
}

// Each axis is smoothed alone, so one can reach its target and lose its velocity while the others
// still move. The caller keeps `velocity` between calls.
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float deltaTime) {
  return {SmoothDamp(current.x, target.x, velocity.x, smoothTime, deltaTime),
          SmoothDamp(current.y, target.y, velocity.y, smoothTime, deltaTime),
          SmoothDamp(current.z, target.z, velocity.z, smoothTime, deltaTime)};
}

DESCRIBE(Vector2) {
  using V = Vector2;
  type.Fields<&V::x, &V::y>()
      .State<&V::Zero, &V::One, &V::Up, &V::Right>()
      .Constructor<float, float>()
      .Properties<&V::Magnitude, &V::SqrMagnitude, &V::Normalized>()
      .Methods<&V::ToString, Overload<float(V, V)>(&Dot), Overload<float(V, V)>(&Distance), &Lerp<V>>();
}

// Overload names the signature wanted where a function such as Angle or MoveTowards also exists
// for other types.
DESCRIBE(Vector3) {
  using V = Vector3;
  type.Fields<&V::x, &V::y, &V::z>()
      .State<&V::Zero, &V::One, &V::Up, &V::Down, &V::Right, &V::Left, &V::Forward, &V::Back>()
      .Constructor<float, float, float>()
      .Properties<&V::Magnitude, &V::SqrMagnitude, &V::Normalized>()
      .Methods<&V::ToString, Overload<float(V, V)>(&Dot), Overload<float(V, V)>(&Distance), &Lerp<V>, &Cross,
               Overload<float(V, V)>(&Angle), &SignedAngle, &Reflect, &ProjectOnPlane,
               Overload<V(V, V, float)>(&MoveTowards)>();
}

DESCRIBE(Vector4) {
  type.Fields<&Vector4::x, &Vector4::y, &Vector4::z, &Vector4::w>().Constructor<float, float, float, float>();
}

}  // namespace engine
