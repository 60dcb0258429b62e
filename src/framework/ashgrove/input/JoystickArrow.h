#pragma once
#include "engine/scene/Component.h"

namespace Ashgrove::UI::Control {

class Joystick;

// Somewhere below a stick: shows while that is pushed, and turns its right side the way of the push.
class JoystickArrow : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void Point(engine::Vector2 offset);
  void Hide(engine::Vector2 /*pixel*/) { Owner().SetActive(false); }

  engine::Ref<Joystick> joystick_;

  DESCRIBED(JoystickArrow)
};

}  // namespace Ashgrove::UI::Control
