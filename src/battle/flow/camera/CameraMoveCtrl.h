#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class CameraFraming;
class VirtualCamera;
}  // namespace engine

struct PlayerChangeBehaviorEvent;

// Shows more of the way ahead while what the virtual camera beside it follows keeps to one direction.
class CameraMoveCtrl : public Holder<> {
 public:
  float PlayerMoveDistance = 1;  // the straight way after which it begins
  float CameraMoveSpeed = 5;
  float ScreenOffset = 0.3f;  // from the screen's centre at most, as a share of the screen

  float CurrentMoveDistance = 0;
  engine::Vector3 LastFramePos, LastFrameDir;
  float CameraMoveTimer = 0, CameraBackTimer = 0;  // the longer it has led or returned, the faster it does

  void ResetCameraMove();

 protected:
  void OnStart() override;
  void OnFixedStep() override;

 private:
  void OnBehaviorChange(const PlayerChangeBehaviorEvent& event);
  void Look();
  void Lead();
  void Return();
  void ShiftFraming(engine::Vector2 screenPoint, float share);

  engine::Ref<engine::VirtualCamera> camera_;
  engine::Ref<engine::CameraFraming> framing_;
  engine::Vector2 heading_;  // on the screen
  int lookedIn_ = 0;         // that frame

  DESCRIBED(CameraMoveCtrl)
};
