#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/pointer/PointerEvent.h"
#include "framework/ashgrove/input/IVectorInputHandler.h"

namespace Ashgrove::UI::Control {
inline namespace Internal {

DESCRIBED_ENUM(JoystickDirection, Both = -1, Horizontal = 1, Vertical = 2);

}

// An on-screen stick that follows one finger or the mouse's primary button. Its own object is the area for the touch;
// below it stands the base, and below that the knob.
class Joystick : public engine::RectComponent, public engine::IPointerListener, public Input::IVectorInputHandler {
 public:
  float dragDistance = 100;  // the knob's way to the rim, in local units
  float deadZone = 0.1f;     // a shorter offset counts as none
  JoystickDirection activatedAxis = JoystickDirection::Both;
  engine::Ref<engine::Transform> handle;    // the knob
  engine::Ref<engine::Transform> joystick;  // the base

  engine::BindableEvent<engine::Vector2> OnUpdate;       // the offset, in each frame outside the dead zone
  engine::BindableEvent<engine::Vector2> OnPointerDown;  // the pointer's pixel
  engine::BindableEvent<engine::Vector2> OnPointerUp;

  bool IsInputing() const override { return pointerId_ != NoPointer; }
  // The knob's place as a share of its way; set anew in each frame.
  engine::Vector3 Offset() const override { return offset_; }
  void SetOffset(engine::Vector3 offset) { offset_ = offset; }

  // A floating base comes to the press. A sticky one stays, and its knob jumps to the rim on the side of the press.
  bool Floating() const { return floating_; }
  void SetFloating(bool floating);
  bool Sticky() const { return sticky_; }
  void SetSticky(bool sticky);
  // Applies the modes: a sticky stick floats too; a floating one is grabbed anywhere, and a fixed one at its knob.
  void Set();
  // Lets go of the pointer, and puts the base and the knob back.
  void Reset();

  bool Wants(engine::PointerEventKind kind) const override;
  void OnPointerEvent(engine::PointerEventKind kind, const engine::PointerEvent& event) override;

 protected:
  void OnWake() override { originPosition_ = joystick->LocalPosition(); }
  void OnFrame() override;
  void OnDisable() override { Reset(); }

 private:
  static constexpr int NoPointer = INT32_MIN;

  void Press(const engine::PointerEvent& event);
  void Drag(engine::Vector2 pixel);
  engine::Vector3 ToWorld(engine::Vector2 pixel, engine::Ref<engine::Camera> camera) const;
  bool MovesAlong(JoystickDirection axis) const;

  bool sticky_ = false;
  bool floating_ = false;
  engine::Vector3 originPosition_;
  engine::Vector2 pointerPosition_;  // the pixel that drags are measured from
  int pointerId_ = NoPointer;
  engine::Vector3 offset_;

  DESCRIBED(Joystick)
};

}  // namespace Ashgrove::UI::Control
