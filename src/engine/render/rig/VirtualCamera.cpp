/*
 * Each frame the loop picks the live virtual camera and has it drive the main one. Drive runs the
 * stages in order on state_, and extensions get their turn after each. The result goes to the
 * camera and to the virtual camera's own object. Between frames, state_.Position and followed_
 * decide whether damping goes on or starts anew.
 */
#include "engine/render/rig/VirtualCamera.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/rig/CameraFraming.h"
#include "engine/scene/Application.h"
#include "engine/scene/Roster.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

using VirtualCameras = detail::Roster<VirtualCamera>;

void Fit(Camera& camera, const CameraLens& lens) {
  camera.FieldOfView = lens.FieldOfView;
  camera.OrthographicSize = lens.OrthographicSize;
  camera.NearClipPlane = lens.NearClipPlane;
  camera.FarClipPlane = lens.FarClipPlane;
}

void Pose(Transform& transform, Vector3 position, Quaternion rotation) {
  transform.SetPosition(position);
  transform.SetRotation(rotation);
}

}  // namespace

Ref<VirtualCamera> VirtualCamera::Live() {
  VirtualCamera* live = nullptr;
  for (VirtualCamera* candidate : VirtualCameras::All()) {
    // With >=, the later of equals wins, which needs the roster in order of joining.
    if (!live || candidate->Priority >= live->Priority) live = candidate;
  }
  return live;
}

void VirtualCamera::OnEnable() {
  VirtualCameras::Join(*this);
  // The position may be stale after a time off, so damping must not start from it.
  Cut();
}

void VirtualCamera::OnDisable() { VirtualCameras::Leave(*this); }

void VirtualCamera::PlaceBody(Camera& camera) {
  // Damping goes on only if the target is the same as last time and the old position is finite; a
  // NaN would otherwise carry over into each new position.
  const bool goesOn = std::exchange(followed_, Follow) == Follow && state_.Position.IsFinite();
  const Ref<CameraFraming> framing = GetComponent<CameraFraming>();
  if (!Follow || !framing || !framing->Enabled()) {
    state_.Position = GetTransform().Position();
    // Forgetting the target makes a framing that comes on later begin at its ideal place.
    return Cut();
  }
  // The half view depends on the lens, and the camera may still hold another one.
  Fit(camera, Lens);
  const Vector2 halfView = camera.HalfViewAt(framing->CameraDistance);
  state_.Position = goesOn ? framing->Approach(state_.Position, Follow->Position(), state_.Rotation, halfView)
                           : framing->Ideal(Follow->Position(), state_.Rotation, halfView);
}

void VirtualCamera::FinishStage(CameraStage stage) {
  for (const Ref<CameraExtension>& extension : GetComponents<CameraExtension>()) {
    if (extension && extension->IsActiveAndEnabled()) Guard([&] { extension->AfterStage(stage, state_); });
  }
}

void VirtualCamera::Drive(Camera& camera) {
  // Only the position comes from the last state. The rotation is read before this frame's aim, so
  // framing works with how the object was turned until now.
  state_ = {state_.Position, GetTransform().Rotation().Normalized(), Vector3::Zero, Lens};
  PlaceBody(camera);
  FinishStage(CameraStage::Body);
  if (LookAt && LookAt->Position() != state_.Position)
    state_.Rotation = Quaternion::LookRotation(LookAt->Position() - state_.Position);
  for (const CameraStage stage : {CameraStage::Aim, CameraStage::Noise, CameraStage::Finalize}) FinishStage(stage);

  // Extensions may have changed the lens in the state.
  Fit(camera, state_.Lens);
  // The correction stays out of state_.Position, so the next frame's damping does not start from a
  // shaken place.
  Pose(camera.GetTransform(), state_.Position + state_.PositionCorrection, state_.Rotation);
  // Afterwards, because the camera may have carried this object along.
  if (&Owner() != &camera.Owner()) Pose(GetTransform(), state_.Position, state_.Rotation);
}

AT_STAGE(DriveMainCamera, Stage::Engine) {
  Loop::Add(Loop::Phase::Cameras, [] {
    const Ref<VirtualCamera> live = VirtualCamera::Live();
    if (const Ref<Camera> camera = live ? Camera::Main() : nullptr) live->Drive(*camera);
  });
}

DESCRIBE(CameraLens) {
  type.Fields<&CameraLens::FieldOfView, &CameraLens::OrthographicSize, &CameraLens::NearClipPlane,
              &CameraLens::FarClipPlane>();
}

DESCRIBE(CameraState) {
  type.Fields<&CameraState::Position, &CameraState::Rotation, &CameraState::PositionCorrection, &CameraState::Lens>();
}

DESCRIBE(CameraExtension) { type.Inherits<Component>(); }

DESCRIBE(VirtualCamera) {
  type.Inherits<Component>()
      .Fields<&VirtualCamera::Follow, &VirtualCamera::LookAt, &VirtualCamera::Lens, &VirtualCamera::Priority>()
      .Properties<&VirtualCamera::State>()
      .Methods<&VirtualCamera::Live, &VirtualCamera::Cut>();
}

}  // namespace engine
