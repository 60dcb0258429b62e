#pragma once
#include "engine/input/Input.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Input {

// The mouse's events. Positions and movements are pixels from the screen's top left, with y downwards.
class MouseListener : public Common::Singleton::DCLSingletonBase<MouseListener> {
 public:
  engine::Signal<int, engine::Vector2> OnMouseDown;  // button and position
  engine::Signal<int, engine::Vector2> OnMouseUp;
  engine::Signal<int, engine::Vector2> OnMouseDrag;  // button and movement
  engine::Signal<engine::Vector2> OnMouseScroll;
  bool is_init = false;

  // For the sake of reaching the singleton, which listens from then on.
  void Init() { is_init = true; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnInput(const engine::InputEvent& event);

  DESCRIBED(MouseListener)
};

}  // namespace Ashgrove::Input
