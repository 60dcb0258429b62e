/*
 * Finds the place from which a target shows at the wanted screen point, and covers a share of the
 * way there each frame.
 */
#include "engine/render/rig/CameraFraming.h"

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr float CaughtUp = 0.01f;  // the share of the way that is left after the damping time

float ShareOfFrame(float damping) { return damping > 0 ? 1 - std::pow(CaughtUp, Time::Delta() / damping) : 1; }

}  // namespace

Vector3 CameraFraming::Ideal(Vector3 target, Quaternion rotation, Vector2 halfView) const {
  // ScreenX 0.75 puts the target half of halfView.x right of the view axis, so the camera goes
  // that far left.
  return target - rotation * Vector3{(ScreenX * 2 - 1) * halfView.x, (1 - ScreenY * 2) * halfView.y, CameraDistance};
}

Vector3 CameraFraming::Approach(Vector3 from, Vector3 target, Quaternion rotation, Vector2 halfView) const {
  const Vector3 way = rotation.Inverse() * (Ideal(target, rotation, halfView) - from);
  return from + rotation * Scale(way, {ShareOfFrame(Damping.x), ShareOfFrame(Damping.y), ShareOfFrame(Damping.z)});
}

DESCRIBE(CameraFraming) {
  type.Inherits<Component>()
      .Fields<&CameraFraming::ScreenX, &CameraFraming::ScreenY, &CameraFraming::CameraDistance,
              &CameraFraming::Damping>();
}

}  // namespace engine
