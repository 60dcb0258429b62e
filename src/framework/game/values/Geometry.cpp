#include "framework/game/values/Geometry.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Transform.h"

using namespace engine;

namespace GameHelper {

int FloorHalfToInt(float value) { return RoundHalfUp(TryParse<double>(ToString(value)).value_or(value)); }

std::vector<float> CalQuadraticEquation(float a, float b, float c) {
  const float discriminant = b * b - 4 * a * c;
  if (discriminant < 0) return {};
  const float root = std::sqrt(discriminant);
  if (discriminant == 0) return {-b / (2 * a)};
  return {(-b + root) / (2 * a), (-b - root) / (2 * a)};
}

Vector3 Parabola(Vector3 start, Vector3 end, float height, float t) {
  return Lerp(start, end, t) + Vector3::Up * (4 * height * (t - t * t));
}

bool IsRight(Vector3 forward, Vector3 other) { return Cross(forward, other).y > 0; }

Vector3 CalculateCenterByPoints(const std::vector<Ref<Transform>>& points, bool ignoreY) {
  if (points.empty()) return {};
  Vector3 sum;
  for (const Ref<Transform>& point : points) sum += point->Position();
  return (ignoreY ? sum.WithY(0) : sum) / static_cast<float>(points.size());
}

Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Vector3 euler) {
  return pivot + Quaternion::Euler(euler) * (point - pivot);
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&FloorHalfToInt, &CalQuadraticEquation, &Parabola, &IsRight, &CalculateCenterByPoints,
               &RotatePointAroundPivot>();
}

}  // namespace GameHelper
