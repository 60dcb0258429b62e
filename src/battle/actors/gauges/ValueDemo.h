#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
class TextInput;
}  // namespace engine

// The developers' panel for DemoDataProperty's values: what is typed holds at once. Its object is the canvas of the
// monsters' markers, and has the DemoUICtrl.
class ValueDemo : public engine::Component {
 public:
  engine::Ref<engine::Button> ShowHide;
  engine::Ref<engine::SceneObject> Panel;
  engine::Ref<engine::TextInput> PlayerHitTime, HitDistance, RollDistance, RunSpeed, PlayerPerShootTime,
      RemoteAIPatrolSpeed, AIPerMaxMoveDistance, AIPoundDistance, AIPoundSpeed, RollSensitivity, AIHitTime,
      AIHitDistance, RollJoyDistance, AIAttackLineTime;
  engine::Ref<engine::SceneObject> FPSPanel;

  void OnClickShowHide();
  // Throws for a text that is no number.
  float GetValue(engine::Ref<engine::TextInput> input) const;
  void UpdateView(engine::Ref<engine::TextInput> input, float value) const;

 protected:
  void OnWake() override;
  void OnStart() override;
  void OnDestroy() override;

  DESCRIBED(ValueDemo)
};

// Writes the frames a second into its object's label.
class FrameRateLabel : public engine::Component {
 protected:
  void OnFrame() override;

 private:
  int frames_ = 0;
  float seconds_ = 0;

  DESCRIBED(FrameRateLabel)
};

// Moves its object with the keyboard, along its own x and y.
class InputCtrl : public engine::Component {
 public:
  float moveSpeed = 20;

 protected:
  void OnFrame() override;

  DESCRIBED(InputCtrl)
};
