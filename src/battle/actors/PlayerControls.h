#pragma once
#include "engine/input/KeyCode.h"
#include "engine/scene/Component.h"

namespace engine {
class Sprite;
class SpriteRenderer;
}  // namespace engine

class FloatingJoystick;

// Pushes the stick with W, A, S, D and the arrows. Its owner calls Update once a frame.
class PlayerCtrlKeyboard {
 public:
  static inline float inputRadius = 0;  // the scripts'

  engine::Ref<FloatingJoystick> Joystick;
  int keyCount = 0;  // held

  PlayerCtrlKeyboard() = default;
  explicit PlayerCtrlKeyboard(engine::Ref<FloatingJoystick> joystick) : Joystick(joystick) {}

  void Update();
  void OnKeyDown(engine::KeyCode key);
  void OnKeyUp(engine::KeyCode key);

  DESCRIBED(PlayerCtrlKeyboard)
};

// Steers a character that is drawn as a sprite.
class PlayerCtrl2D : public engine::Component {
 public:
  engine::Ref<FloatingJoystick> Joystick;
  int Velocity = 0;
  std::vector<engine::Ref<engine::Sprite>> Sprites;  // eight, clockwise from the one that faces down

  engine::Ref<engine::SpriteRenderer> PlayerSprite;
  engine::Vector3 Dir;

  // Without a clear direction the sprite stays.
  void ChangeSpDirection(engine::Vector3 dir);

 protected:
  void OnStart() override;
  void OnFixedStep() override;
  void OnFrame() override { ChangeSpDirection(Dir); }

  DESCRIBED(PlayerCtrl2D)
};
