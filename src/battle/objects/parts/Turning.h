#pragma once
// Components that turn their object on the spot.
#include "engine/scene/Component.h"

class RotateBySelf : public engine::Component {
 public:
  float rotateSpeed = 360;  // degrees a second

  void Init(float turnsPerSecond) { rotateSpeed = 360 * turnsPerSecond; }

 protected:
  void OnFrame() override;

  DESCRIBED(RotateBySelf)
};

// Turns back to where the root of its hierarchy faces. The last frame's step may pass that direction.
class ResetToUpParent : public engine::Component {
 public:
  float rotateSpeed = 0;     // degrees a second, signed
  engine::Callback<> onEnd;  // it turns only while it has one
  engine::Ref<engine::Transform> target;
  float angle = 0, time = 0, timer = 0;

  void Init(float turnsPerSecond, engine::Callback<> whenEnded);
  // Ends the turn where it is, and calls back.
  void _Reset();

 protected:
  void OnFrame() override;

  DESCRIBED(ResetToUpParent)
};

// Faces as the main camera does.
class SimpleBillboard : public engine::Component {
 protected:
  void OnWake() override { OnLateFrame(); }
  void OnLateFrame() override;

  DESCRIBED(SimpleBillboard)
};
