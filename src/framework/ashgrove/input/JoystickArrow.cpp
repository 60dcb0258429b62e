/*
 * Shows and turns an arrow from the events of the stick above it. It subscribes once at the start
 * and unsubscribes on destruction, so it still hears the stick while its own object is inactive.
 */
#include "framework/ashgrove/input/JoystickArrow.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/input/Joystick.h"

using namespace engine;

namespace Ashgrove::UI::Control {

void JoystickArrow::OnStart() {
  joystick_ = GetComponentInParent<Joystick>();
  if (!joystick_) return Log::Info("Cannot find joystick component");
  joystick_->OnPointerUp.Add(On<&JoystickArrow::Hide>(this));
  joystick_->OnUpdate.Add(On<&JoystickArrow::Point>(this));
  Owner().SetActive(false);
}

void JoystickArrow::OnDestroy() {
  if (!joystick_) return;
  joystick_->OnPointerUp.Remove(On<&JoystickArrow::Hide>(this));
  joystick_->OnUpdate.Remove(On<&JoystickArrow::Point>(this));
}

void JoystickArrow::Point(Vector2 offset) {
  // A stick with a dead zone of 0 also reports a zero offset, which has no direction.
  if (offset == Vector2::Zero) return;
  Owner().SetActive(true);
  const float angle = Angle(Vector3::Right, {offset.x, offset.y, 0});
  // The angle carries no sign, so y supplies it: straight up gives 90 and straight down -90.
  GetTransform().SetLocalEulerAngles({0, 0, offset.y > 0 ? angle : -angle});
}

DESCRIBE(JoystickArrow) { type.Inherits<Component>(); }

}  // namespace Ashgrove::UI::Control
