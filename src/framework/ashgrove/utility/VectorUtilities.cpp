/*
 * Geometry helpers for arcs, segments, ground polygons, screen tests and random points. The flat
 * overloads and the area function reuse the fuller versions. The random points come from the
 * engine's Random, not from the generator in Utilities, so they advance its sequence.
 */
#include "framework/ashgrove/utility/VectorUtilities.h"

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"
#include "framework/game/values/Geometry.h"

using namespace engine;

namespace Ashgrove::Utility::VectorUtilities {

Vector3 GetParabolaPoint(Vector3 start, Vector3 end, float height, float progress) {
  return GameHelper::Parabola(start, end, height, progress);
}

// Lifts both points to z = 0, uses the overload for space and drops z again.
Vector2 GetParabolaPoint(Vector2 start, Vector2 end, float height, float progress) {
  return GetParabolaPoint(ToVector3(start), ToVector3(end), height, progress).XY();
}

Vector3 ProjectPointLine(Vector3 point, Vector3 lineStart, Vector3 lineEnd) {
  const float length = Distance(lineStart, lineEnd);
  // A segment of almost no length is divided by 1 instead, which avoids a division by zero and
  // yields a point at its start.
  const Vector3 direction = (lineEnd - lineStart) / (length > 1e-6f ? length : 1);
  // The clamp holds the result on the segment: from (0,0,0) to (4,0,0), the point (6,3,0) projects
  // to 6, is held to 4 and gives the end.
  return lineStart + direction * Clamp(Dot(point - lineStart, direction), 0.0f, length);
}

// Sums the signed triangles between the origin and each edge, so the polygon need not contain the
// origin. For the square (0,0), (2,0), (2,2), (0,2) in x and z, the triangles are 0, -2, -2, 0 and
// the moment is (-4,-4): area 4, centroid (1,1).
Vector3 GetGravityPoint(const std::vector<Vector3>& vertices, float& area) {
  float signedArea = 0;
  Vector2 moment;
  for (size_t i = 1; i <= vertices.size(); ++i) {
    // The modulo closes the outline, pairing the last vertex with the first. An empty list never
    // gets here.
    const Vector2 current = vertices[i % vertices.size()].XZ(), previous = vertices[i - 1].XZ();
    const float triangle = (current.x * previous.y - current.y * previous.x) / 2;
    signedArea += triangle;
    moment += (current + previous) * triangle / 3;
  }
  area = std::abs(signedArea);
  // Divides by the signed area, so that the signs cancel and either winding gives the same point.
  return {moment.x / signedArea, 0, moment.y / signedArea};
}

Vector3 GetGravityPoint(const std::vector<Vector3>& vertices) {
  float area = 0;
  return GetGravityPoint(vertices, area);
}

// Discards the centroid, so vertices on one line through the origin give a plain 0.
float CalcSpace(const std::vector<Vector3>& vertices) {
  float area = 0;
  GetGravityPoint(vertices, area);
  return area;
}

bool InScreen(Ref<Transform> transform, Ref<Camera> camera) {
  const Vector3 pixel = camera->WorldToScreenPoint(transform->Position());
  const ApplicationSettings& settings = Application::Settings();
  // Written as a negation, so a coordinate that is not a number counts as inside.
  return !(pixel.x > settings.ScreenWidth || pixel.y > settings.ScreenHeight || pixel.x < 0 || pixel.y < 0);
}

Vector3 GetRandomPointInCirle(Vector3 center, float radius, Direction direction) {
  const float angle = Random::Range(0.0f, 2 * Pi);
  const float u = radius * std::cos(angle), w = radius * std::sin(angle);
  // Opposite directions share a plane; the coordinate along the axis stays the center's.
  switch (direction) {
    case Direction::ZPositive:
    case Direction::ZReverse:
      return center + Vector3{u, w, 0};
    case Direction::XPositive:
    case Direction::XReverse:
      return center + Vector3{0, w, u};
    case Direction::YPositive:
    case Direction::YReverse:
      return center + Vector3{u, 0, w};
  }
  // Reached only by a number outside the enumeration.
  return center;
}

Vector3 GetRandomPointInSphere(Vector3 center, float radius) { return center + Random::InsideUnitSphere() * radius; }

DESCRIBE_NAMESPACE(Ashgrove::Utility::VectorUtilities) {
  type.Extensions<&ToVector3, &ResetX, &ResetY, &ResetZ, &FlatDistance, &FlatDistance2D, &InScreen>()
      .Methods<&ProjectPointLine, &CalcSpace, &GetRandomPointInCirle, &GetRandomPointInSphere>()
      .Method<Overload<Vector3(Vector3, Vector3, float, float)>(&GetParabolaPoint)>("GetParabolaPoint")
      .Method<Overload<Vector2(Vector2, Vector2, float, float)>(&GetParabolaPoint)>("GetParabolaPoint")
      .Method<Overload<Vector3(const std::vector<Vector3>&, float&)>(&GetGravityPoint)>("GetGravityPoint")
      .Defaults({0.0f});
}

}  // namespace Ashgrove::Utility::VectorUtilities
