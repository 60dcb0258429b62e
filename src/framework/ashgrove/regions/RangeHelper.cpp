/*
 * Tests whether a target is inside a ring, a sector, a rectangle or a triangle on the ground. Each
 * figure has three forms that lead into one another: the one for a detector calls its Covers,
 * which calls the one for a transform, which reads position and rotation and calls the one for a
 * pose. The pose form does the work. It first reduces the target to a flat offset from the
 * detector, so the figures are tested around the origin and the position plays no further part.
 */
#include "framework/ashgrove/regions/RangeHelper.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/utility/VectorUtilities.h"

using namespace engine;

namespace Ashgrove::Common::inline Helper::RangeHelper {
namespace {

// The way to the target along the ground; none when there is no target, or it is outside the height band.
std::optional<Vector3> FlatOffset(Place target, Vector3 position, float height) {
  if (!target) return std::nullopt;
  const Vector3 offset = target->Position() - position;
  // A height of 0 or less switches the band off. At 2, targets from 0 to 2 above the position
  // pass, both ends included.
  if (height > 0 && (offset.y < 0 || offset.y > height)) return std::nullopt;
  // Without this the difference in height would count as distance: 3 along the ground and 4 up
  // would be 5 away.
  return Utility::VectorUtilities::ResetY(offset);
}

bool InRing(Vector3 offset, float maxRange, float minRange) {
  const float distance = offset.Magnitude();
  // Both edges belong to the ring. With a radius of 0 and one of 5 it is a full disc, its centre
  // included.
  return distance >= std::min(maxRange, minRange) && distance <= std::max(maxRange, minRange);
}

}  // namespace

// A ring looks the same from all sides, so the rotation goes unused. It stays in the signature
// because ByPose below expects it for each figure.
bool InCircularRangeOf(Place target, Vector3 position, Quaternion, float maxRange, float minRange, float height) {
  const std::optional<Vector3> offset = FlatOffset(target, position, height);
  return offset && InRing(*offset, maxRange, minRange);
}

bool InSectorRangeOf(Place target, Vector3 position, Quaternion rotation, float maxRange, float minRange, float angle,
                     float height) {
  const std::optional<Vector3> offset = FlatOffset(target, position, height);
  if (!offset || !InRing(*offset, maxRange, minRange)) return false;
  // Rounding can take the cosine of what lies straight ahead past 1.
  const float cosine = Clamp(Dot(offset->Normalized(), (rotation * Vector3::Forward).Normalized()), -1.0f, 1.0f);
  // The arc cosine has no sign, so left and right count alike and each gets half of the opening.
  // At an angle of 60, a target 25 degrees off is inside and one 35 degrees off is outside.
  return std::acos(cosine) * RadiansToDegrees <= angle / 2;
}

bool InRectangleRangeOf(Place target, Vector3 position, Quaternion rotation, float width, float distance,
                        float height) {
  const std::optional<Vector3> offset = FlatOffset(target, position, height);
  if (!offset) return false;
  const float ahead = Dot(*offset, rotation * Vector3::Forward);
  // With width 4 and distance 10, a target 8 ahead and 1.5 to the left is inside, and one 2.5 to
  // the left is outside. What is exactly beside the detector has 0 ahead and is left out.
  return ahead > 0 && ahead <= distance && std::abs(Dot(*offset, rotation * Vector3::Right)) <= width / 2;
}

bool InTriangleRangeOf(Place target, Vector3 position, Quaternion rotation, float width, float distance, float height) {
  const std::optional<Vector3> offset = FlatOffset(target, position, height);
  // Half the width, since the base runs from -right to right with the detector in its middle.
  const Vector3 right = rotation * Vector3::Right * (width / 2);
  return offset && IsPointInTriangle(-right, rotation * Vector3::Forward * distance, right, *offset);
}

// Writes the point as p1 + v * a + u * b and checks the two weights. The dot products ignore the
// part of p that is at right angles to the plane, which gives the projection. The corners must not
// lie on one line, as the divisor would then be zero.
bool IsPointInTriangle(Vector3 p1, Vector3 p2, Vector3 p3, Vector3 point) {
  const Vector3 a = p3 - p1, b = p2 - p1, p = point - p1;
  const float aa = Dot(a, a), ab = Dot(a, b), bb = Dot(b, b), ap = Dot(a, p), bp = Dot(b, p);
  const float inverse = 1 / (bb * aa - ab * ab);
  // For the corners (-2, 0, 0), (0, 0, 10), (2, 0, 0) and the point (0, 0, 5), u is 800 / 1600 =
  // 0.5 and v is 400 / 1600 = 0.25. Their sum is 0.75, so the point is inside.
  const float u = (aa * bp - ab * ap) * inverse, v = (bb * ap - ab * bp) * inverse;
  return u >= 0 && v >= 0 && u + v <= 1;
}

bool InCircularRangeOf(Place target, Place detector, float maxRange, float minRange, float height) {
  return detector && InCircularRangeOf(target, detector->Position(), detector->Rotation(), maxRange, minRange, height);
}

bool InSectorRangeOf(Place target, Place detector, float maxRange, float minRange, float angle, float height) {
  return detector &&
         InSectorRangeOf(target, detector->Position(), detector->Rotation(), maxRange, minRange, angle, height);
}

bool InRectangleRangeOf(Place target, Place detector, float width, float distance, float height) {
  return detector && InRectangleRangeOf(target, detector->Position(), detector->Rotation(), width, distance, height);
}

bool InTriangleRangeOf(Place target, Place detector, float width, float distance, float height) {
  return detector && InTriangleRangeOf(target, detector->Position(), detector->Rotation(), width, distance, height);
}

bool InCircularRangeOf(Place target, Ref<CircularRangeDetector> detector) {
  return detector && detector->Covers(target);
}
bool InSectorRangeOf(Place target, Ref<SectorRangeDetector> detector) { return detector && detector->Covers(target); }
bool InRectangleRangeOf(Place target, Ref<RectangleRangeDetector> detector) {
  return detector && detector->Covers(target);
}
bool InTriangleRangeOf(Place target, Ref<TriangleRangeDetector> detector) {
  return detector && detector->Covers(target);
}

template <class Detector>
using ByDetector = bool(Place, Ref<Detector>);
// Three floats are common to all figures. Values adds what goes beyond them, which is the sector's
// fourth.
template <class... Values>
using ByTransform = bool(Place, Place, float, float, float, Values...);
template <class... Values>
using ByPose = bool(Place, Vector3, Quaternion, float, float, float, Values...);

DESCRIBE_NAMESPACE(Ashgrove::Common::Helper::RangeHelper) {
  type.Methods<&IsPointInTriangle>()
      .Extension<Overload<ByDetector<CircularRangeDetector>>(&InCircularRangeOf)>("InCircularRangeOf")
      .Extension<Overload<ByTransform<>>(&InCircularRangeOf)>("InCircularRangeOf")
      .Extension<Overload<ByPose<>>(&InCircularRangeOf)>("InCircularRangeOf")
      .Extension<Overload<ByDetector<SectorRangeDetector>>(&InSectorRangeOf)>("InSectorRangeOf")
      .Extension<Overload<ByTransform<float>>(&InSectorRangeOf)>("InSectorRangeOf")
      .Extension<Overload<ByPose<float>>(&InSectorRangeOf)>("InSectorRangeOf")
      .Extension<Overload<ByDetector<RectangleRangeDetector>>(&InRectangleRangeOf)>("InRectangleRangeOf")
      .Extension<Overload<ByTransform<>>(&InRectangleRangeOf)>("InRectangleRangeOf")
      .Extension<Overload<ByPose<>>(&InRectangleRangeOf)>("InRectangleRangeOf")
      .Extension<Overload<ByDetector<TriangleRangeDetector>>(&InTriangleRangeOf)>("InTriangleRangeOf")
      .Extension<Overload<ByTransform<>>(&InTriangleRangeOf)>("InTriangleRangeOf")
      .Extension<Overload<ByPose<>>(&InTriangleRangeOf)>("InTriangleRangeOf");
}

}  // namespace Ashgrove::Common::inline Helper::RangeHelper
