/*
 * Casts a ray through a screen pixel at a rect's plane to find the world or local point there, and
 * takes world points back to pixels.
 */
#include "engine/ui/ScreenPoints.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"

namespace engine::ScreenPoints {

Optional<Vector3> ToWorld(RectTransform& rect, Vector2 pixel, Ref<Camera> camera) {
  const Ray ray = camera ? camera->ScreenPointToRay(pixel) : Ray{{pixel.x, pixel.y, 0}};
  const Matrix4& pose = rect.GetTransform().LocalToWorld();
  // The normal need not have length 1, since it stands on both sides of the division below and its
  // length cancels out.
  const Vector3 normal = Cross(pose.MultiplyVector(Vector3::Right), pose.MultiplyVector(Vector3::Up));
  const float way = Dot(pose.Translation() - ray.Origin, normal) / Dot(ray.Direction, normal);
  // An edge-on plane divides by 0, which gives infinity or NaN. Only a camera rules out a negative
  // way: without one, the rect may lie on either side of z = 0.
  if (!std::isfinite(way) || (camera && way < 0)) return std::nullopt;
  return ray.Origin + ray.Direction * way;
}

Optional<Vector2> ToLocal(RectTransform& rect, Vector2 pixel, Ref<Camera> camera) {
  const Optional<Vector3> point = ToWorld(rect, pixel, camera);
  if (!point) return std::nullopt;
  return rect.GetTransform().InverseTransformPoint(*point).XY();
}

bool IsInside(RectTransform& rect, Vector2 pixel, Ref<Camera> camera) {
  const Optional<Vector2> point = ToLocal(rect, pixel, camera);
  return point && rect.GetRect().Contains(*point);
}

Vector2 FromWorld(Vector3 point, Ref<Camera> camera) {
  return (camera ? camera->WorldToScreenPoint(point) : point).XY();
}

DESCRIBE_NAMESPACE(engine::ScreenPoints) { type.Methods<&ToWorld, &ToLocal, &IsInside, &FromWorld>(); }

}  // namespace engine::ScreenPoints
