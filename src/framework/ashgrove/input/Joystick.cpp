/*
 * Turns one pointer's press and drags into a knob position, and that position into an offset in
 * each frame. Press claims the pointer and fixes the pixel that drags are measured from, Drag
 * places the knob, and Reset undoes both. The frame step looks only at the knob, so it needs no
 * knowledge of the pointer.
 */
#include "framework/ashgrove/input/Joystick.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/graphics/Image.h"

using namespace engine;

namespace Ashgrove::UI::Control {

void Joystick::SetFloating(bool floating) {
  // The exchange yields the old value, so the modes are applied only on a real change. Turning
  // floating off on a sticky stick has no lasting effect, as Set turns it on again.
  if (std::exchange(floating_, floating) != floating) Set();
}

void Joystick::SetSticky(bool sticky) {
  if (std::exchange(sticky_, sticky) != sticky) Set();
}

void Joystick::Set() {
  if (sticky_) floating_ = true;
  // Only a fixed base defines the place to return to, since a floating one may have been moved by
  // a press.
  if (!floating_) originPosition_ = joystick->LocalPosition();
  if (const Ref<Image> area = GetComponent<Image>()) area->TakesPointer = floating_;
  if (const Ref<Image> knob = handle->GetComponent<Image>()) knob->TakesPointer = !floating_;
}

void Joystick::Reset() {
  if (joystick) joystick->SetLocalPosition(originPosition_);
  if (handle) handle->SetLocalPosition(Vector3::Zero);
  pointerId_ = NoPointer;
}

bool Joystick::Wants(PointerEventKind kind) const {
  return kind == PointerEventKind::Down || kind == PointerEventKind::Drag || kind == PointerEventKind::Up;
}

void Joystick::OnPointerEvent(PointerEventKind kind, const PointerEvent& event) {
  // While a pointer is held, a second finger's press falls through to the id check and is ignored.
  if (kind == PointerEventKind::Down && event.IsPrimary() && !IsInputing()) return Press(event);
  if (event.PointerId != pointerId_) return;
  if (kind == PointerEventKind::Drag) Drag(event.Position);
  if (kind == PointerEventKind::Up) {
    // Resetting first lets listeners find the stick already released and centred.
    Reset();
    OnPointerUp(event.Position);
  }
}

void Joystick::Press(const PointerEvent& event) {
  pointerId_ = event.PointerId;
  pointerPosition_ = event.Position;
  Vector3 push;
  if (sticky_) {
    const Vector2 anchored = GetRectTransform().AnchoredPosition();
    const Vector3 away = ToWorld(pointerPosition_, event.EventCamera) - Vector3{anchored.x, anchored.y, 0};
    push = away.Normalized() * dragDistance;
    handle->SetLocalPosition(handle->LocalPosition() + push);
    pointerPosition_ = ScreenPoints::FromWorld(handle->Position(), event.EventCamera);
  }
  if (floating_) {
    // For a sticky press this cancels the knob's jump: with an unrotated base at 300, a push of
    // 100 and a scale of 2, the knob is at 500, and 500 - 200 puts the base back at 300. Otherwise
    // the push is zero and the base lands on the press.
    const Vector3 worldPush = Scale(push, joystick->WorldScale());
    joystick->SetPosition(ToWorld(pointerPosition_, event.EventCamera) - worldPush);
  }
  OnPointerDown(event.Position);
}

void Joystick::Drag(Vector2 pixel) {
  const Vector2 way = pixel - pointerPosition_;
  // With a distance of 100, a way of (300, 400) is cut to (60, 80). Axes are masked afterwards, so
  // a horizontal stick then moves 60, not 100.
  const Vector2 push = way.Normalized() * Clamp(way.Magnitude(), 0.0f, dragDistance);
  handle->SetLocalPosition({MovesAlong(JoystickDirection::Horizontal) ? push.x : 0,
                            MovesAlong(JoystickDirection::Vertical) ? push.y : 0, 0});
}

Vector3 Joystick::ToWorld(Vector2 pixel, Ref<Camera> camera) const {
  if (!camera) return {pixel.x, pixel.y, 0};
  // Borrowing the base's depth puts the point as far from the camera as the base.
  return camera->ScreenToWorldPoint({pixel.x, pixel.y, camera->WorldToScreenPoint(joystick->Position()).z});
}

bool Joystick::MovesAlong(JoystickDirection axis) const {
  // Both is -1, which has all bits set and so matches either axis.
  return (static_cast<int>(activatedAxis) & static_cast<int>(axis)) != 0;
}

void Joystick::OnFrame() {
  // A knob at 50 of 100 gives 0.5. The check avoids dividing by zero.
  offset_ = dragDistance > 0 ? handle->LocalPosition() / dragDistance : Vector3::Zero;
  if (offset_.Magnitude() < deadZone) {
    offset_ = Vector3::Zero;
  } else {
    OnUpdate(offset_.XY());
  }
}

DESCRIBE(Joystick) {
  using J = Joystick;
  type.Inherits<RectComponent>()
      .Implements<Input::IVectorInputHandler>()
      .Fields<&J::dragDistance, &J::deadZone, &J::activatedAxis, &J::handle, &J::joystick, &J::OnUpdate,
              &J::OnPointerDown, &J::OnPointerUp>()
      .Field<&J::sticky_, &J::SetSticky>("sticky")
      .Field<&J::floating_, &J::SetFloating>("floating")
      .Properties<&J::IsInputing>()
      .Property<&J::Offset, &J::SetOffset>()
      .Property<&J::Floating, &J::SetFloating>()
      .Property<&J::Sticky, &J::SetSticky>()
      .Methods<&J::Set, &J::Reset>();
}

}  // namespace Ashgrove::UI::Control
