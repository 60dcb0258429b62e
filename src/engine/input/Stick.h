#pragma once
#include "engine/base/math/Vector.h"
#include "engine/input/KeyCode.h"

namespace engine {

// An on-screen stick's raw input, pushed by a pointer or by keys. Whoever draws the stick tells it what happens.
class Stick {
 public:
  float Radius = 100;  // the way to the rim, in the unit of the points
  float DeadZone = 0;  // a shorter push, as a share of the radius, counts as none

  // `centre` is where the pointer went down for a floating stick, and the stick's own place for a fixed one.
  void Press(Vector2 centre);
  void Drag(Vector2 point);
  // Keys that are still held take over.
  void Release() { pressed_ = false; }
  // W, A, S, D and the arrows push it to the rim while no pointer holds it.
  void SetKey(KeyCode key, bool held);
  void ReleaseKeys() { keys_ = 0; }

  bool IsHeld() const { return pressed_ || keys_ != 0; }
  Vector2 Centre() const { return centre_; }
  // At most 1 long.
  Vector2 Direction() const;
  // Real seconds since the last press, or else the first key; 0 when it is not held.
  float HeldTime() const;

 private:
  Vector2 centre_, point_;
  bool pressed_ = false;
  uint8_t keys_ = 0;
  float since_ = 0;
};

}  // namespace engine
