#pragma once
#include "engine/scene/Component.h"

namespace engine {

// A component that poses objects once a frame, after the tweens and before the late-frame hooks.
class Animated : public Component {
 public:
  bool Unscaled = false;  // runs by real time, so also while the game is paused

  static void AdvanceAll();

 protected:
  virtual void Advance(float seconds) = 0;
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(Animated)
};

}  // namespace engine
