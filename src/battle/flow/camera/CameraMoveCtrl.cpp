#include "battle/flow/camera/CameraMoveCtrl.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/rig/CameraFraming.h"
#include "engine/render/rig/VirtualCamera.h"
#include "framework/core/events/battle/ActorEvents.h"

using namespace engine;

namespace {

constexpr float SameDirection = 0.99f;  // the cosine of about 8 degrees

}  // namespace

void CameraMoveCtrl::OnStart() {
  camera_ = GetComponent<VirtualCamera>();
  framing_ = GetComponent<CameraFraming>();
  held_.Listen(On<&CameraMoveCtrl::OnBehaviorChange>(this));
  if (camera_->Follow) LastFramePos = camera_->Follow->Position();
  ResetCameraMove();
}

void CameraMoveCtrl::ResetCameraMove() { CurrentMoveDistance = CameraMoveTimer = 0; }

void CameraMoveCtrl::OnFixedStep() {
  if (!camera_->Follow) return;
  // What it follows moves once a frame, and would seem to stand still in the further steps of a slow one.
  if (std::exchange(lookedIn_, Time::FrameCount()) != Time::FrameCount()) Look();
  CurrentMoveDistance > PlayerMoveDistance ? Lead() : Return();
}

void CameraMoveCtrl::Look() {
  const Ref<Camera> main = Camera::Main();
  const Vector3 position = camera_->Follow->Position();
  const Vector3 step = position - LastFramePos;
  if (Dot(step.Normalized(), LastFrameDir) < SameDirection) ResetCameraMove();
  CurrentMoveDistance += step.Magnitude();
  heading_ = (main->WorldToScreenPoint(position) - main->WorldToScreenPoint(LastFramePos)).Normalized().XY();
  LastFramePos = position;
  LastFrameDir = step.Normalized();
}

void CameraMoveCtrl::Lead() {
  CameraMoveTimer += Time::FixedStep;
  ShiftFraming({0.5f - ScreenOffset * heading_.x, 0.5f + ScreenOffset * heading_.y},
               CameraMoveTimer * CameraMoveSpeed * 0.01f);
}

void CameraMoveCtrl::Return() {
  CameraBackTimer += Time::FixedStep;
  ShiftFraming({0.5f, 0.5f}, CameraBackTimer * CameraMoveSpeed * 0.5f * 0.01f);
}

void CameraMoveCtrl::ShiftFraming(Vector2 screenPoint, float share) {
  framing_->ScreenX = Lerp(framing_->ScreenX, screenPoint.x, share);
  framing_->ScreenY = Lerp(framing_->ScreenY, screenPoint.y, share);
}

void CameraMoveCtrl::OnBehaviorChange(const PlayerChangeBehaviorEvent& event) {
  if (event.ToBehaviorState == PlayerBehaviorState::Run || event.ToBehaviorState == PlayerBehaviorState::Roll) {
    CameraBackTimer = 0;
  } else {
    ResetCameraMove();
  }
}

DESCRIBE(CameraMoveCtrl) {
  using T = CameraMoveCtrl;
  type.Inherits<Component>()
      .Fields<&T::PlayerMoveDistance, &T::CameraMoveSpeed, &T::ScreenOffset>()
      .State<&T::CurrentMoveDistance, &T::LastFramePos, &T::LastFrameDir, &T::CameraMoveTimer, &T::CameraBackTimer>()
      .Methods<&T::ResetCameraMove>();
}
