#include "battle/actors/FloatingJoystick.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/ScreenPoints.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/ControlEvents.h"

using namespace engine;

Vector3 FloatingJoystick::AsSeen(Vector2 push) {
  const Vector3 input = Vector3{push.x, 0, push.y}.Normalized();
  const Ref<Camera> camera = Camera::Main();
  return camera ? camera->GetTransform().TransformDirection(input).WithY(0).Normalized() : input;
}

void FloatingJoystick::OnKeyboardDown(KeyCode key) {
  stick_.SetKey(key, true);
  ShowKnob();
}

void FloatingJoystick::OnKeyboardUp(KeyCode key) {
  stick_.SetKey(key, false);
  ShowKnob();
}

void FloatingJoystick::OnKeyboardAllUp() {
  stick_.ReleaseKeys();
  ShowKnob();
}

void FloatingJoystick::OnPointerDown(const PointerEvent& event) {
  const Optional<Vector2> place = ScreenPoints::ToLocal(GetRectTransform(), event.Position, event.EventCamera);
  if (pointerId_ || !event.IsPrimary() || !place) return;
  pointerId_ = event.PointerId;
  stick_.Radius = Radius;
  stick_.DeadZone = DeadZone;
  stick_.Press(*place);
  if (background) {
    home_ = background->LocalPosition();
    background->SetLocalPosition({place->x, place->y, 0});
  }
  ShowKnob();
}

void FloatingJoystick::OnDrag(const PointerEvent& event) {
  if (event.PointerId != pointerId_) return;
  if (const auto place = ScreenPoints::ToLocal(GetRectTransform(), event.Position, event.EventCamera))
    stick_.Drag(*place);
  ShowKnob();
}

void FloatingJoystick::OnPointerUp(const PointerEvent& event) {
  if (event.PointerId != pointerId_) return;
  lastPush_ = Direction();
  EventManager::QueueEvent(JoyStickUpEvent(stick_.HeldTime()));
  LetGo();
}

void FloatingJoystick::OnDisable() {
  stick_.ReleaseKeys();
  LetGo();
}

void FloatingJoystick::LetGo() {
  if (pointerId_ && background) background->SetLocalPosition(home_);
  pointerId_.reset();
  stick_.Release();
  ShowKnob();
}

void FloatingJoystick::ShowKnob() {
  if (handle) handle->SetLocalPosition(Vector3{Horizontal(), Vertical(), 0} * (Radius * HandleRange));
}

DESCRIBE(FloatingJoystick) {
  using T = FloatingJoystick;
  type.Inherits<RectComponent>()
      .Fields<&T::background, &T::handle, &T::Radius, &T::DeadZone, &T::HandleRange, &T::RollSensitivity,
              &T::RollJoyDistance>()
      .Properties<&T::Direction, &T::Horizontal, &T::Vertical>()
      .Methods<&T::OnKeyboardDown, &T::OnKeyboardUp, &T::OnKeyboardAllUp>();
}
