#pragma once
#include "engine/scene/Component.h"

namespace engine {

class Camera;

struct CameraLens {
  float FieldOfView = 40;
  float OrthographicSize = 10;
  float NearClipPlane = 0.1f;
  float FarClipPlane = 1000;

  DESCRIBED(CameraLens)
};

// Where a virtual camera stands in this frame.
struct CameraState {
  Vector3 Position;  // the next frame goes on from here
  Quaternion Rotation;
  Vector3 PositionCorrection;  // for this frame only, such as a shake
  CameraLens Lens;

  DESCRIBED(CameraState)
};

DESCRIBED_ENUM(CameraStage, Body, Aim, Noise, Finalize);

// Stands beside a virtual camera, and may change its state while it is enabled.
class CameraExtension : public Component {
 public:
  // Called after each of the four stages, in every frame in which the virtual camera is live.
  virtual void AfterStage(CameraStage stage, CameraState& state) = 0;

  DESCRIBED(CameraExtension)
};

// Of the enabled virtual cameras, the one of the highest priority is live (of equal ones, the one enabled last). After
// the late-frame hooks it works out a pose and a lens, and gives them to the main camera, whose child it may be.
//
// The body stage places it: by the CameraFraming beside it when it follows something, else where its object is. The aim
// stage turns it: towards LookAt, else as its object is turned.
class VirtualCamera : public Component {
 public:
  Ref<Transform> Follow;
  Ref<Transform> LookAt;
  CameraLens Lens;
  int Priority = 10;

  static Ref<VirtualCamera> Live();

  const CameraState& State() const { return state_; }
  // The next frame goes to its place at once, without damping.
  void Cut() { followed_ = nullptr; }
  // One frame's work. The loop calls it on the live one.
  void Drive(Camera& camera);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void PlaceBody(Camera& camera);
  void FinishStage(CameraStage stage);

  CameraState state_;
  Ref<Transform> followed_;  // in the last frame

  DESCRIBED(VirtualCamera)
};

}  // namespace engine
