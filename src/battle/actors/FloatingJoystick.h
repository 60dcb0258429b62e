#pragma once
#include "engine/input/Stick.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/pointer/PointerEvent.h"

// The battle's stick. Its own object is the area that takes the press; the base comes to that place, and goes home
// afterwards. Only a pointer's release queues JoyStickUpEvent, so keys never flick.
class FloatingJoystick : public engine::RectComponent,
                         public engine::IPointerDownHandler,
                         public engine::IDragHandler,
                         public engine::IPointerUpHandler {
 public:
  engine::Ref<engine::Transform> background;  // the base, a child of the area
  engine::Ref<engine::Transform> handle;      // the knob, a child of the base
  float Radius = 110;                         // the knob's way to the rim, in the area's units
  float DeadZone = 0.1f;
  float HandleRange = 1;  // the share of Radius that the knob is seen to go
  // A flick is a touch of fewer seconds than the first, whose squared deflection is above the second.
  float RollSensitivity = 0.2f;
  float RollJoyDistance = 0.9f;

  // At most 1 long.
  engine::Vector2 Direction() const { return stick_.Direction(); }
  float Horizontal() const { return Direction().x; }
  float Vertical() const { return Direction().y; }
  // How far a pointer had pushed it when it last let go.
  engine::Vector2 LastPush() const { return lastPush_; }
  // The direction on the floor that a push means on the screen.
  static engine::Vector3 AsSeen(engine::Vector2 push);

  void OnKeyboardDown(engine::KeyCode key);
  void OnKeyboardUp(engine::KeyCode key);
  void OnKeyboardAllUp();

  void OnPointerDown(const engine::PointerEvent& event) override;
  engine::DragStart OnDragPossible(const engine::PointerEvent&) override { return engine::DragStart::WithAnyMovement; }
  void OnDrag(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;

 protected:
  void OnDisable() override;

 private:
  void LetGo();
  void ShowKnob();

  engine::Stick stick_;
  std::optional<int> pointerId_;
  engine::Vector2 lastPush_;
  engine::Vector3 home_;

  DESCRIBED(FloatingJoystick)
};
