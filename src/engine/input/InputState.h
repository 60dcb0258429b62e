#pragma once
#include <bitset>
#include <deque>

#include "engine/input/Input.h"

namespace engine::detail {

// What InputFeed writes and Input reads.
struct InputState {
  static constexpr size_t KeyCount = 512;
  static constexpr int ButtonCount = 3;

  static InputState& Get();

  Pointer* Find(int id);
  // What stands for the mouse with that button: for the primary one, finger 0 while it is there.
  const Pointer* ForButton(int button);

  // An entry gives false when it must wait for the next frame.
  std::deque<std::function<bool()>> Queue;

  std::bitset<KeyCount> Held, WentDown, WentUp;
  std::vector<Keystroke> Keystrokes;
  std::vector<Pointer> Pointers;
  std::vector<std::pair<int64_t, int>> FingerIds;  // the device's and the game's, of fingers that are down
  std::vector<Touch> Touches;
  Vector2 Position, Movement, Wheel;
  Vector2 KeyAxes;

  std::string OwnClipboard;

  std::vector<InputEvent> Raised;
  Signal<const InputEvent&> Events;
  std::function<bool(Vector2)> UiProbe;
};

}  // namespace engine::detail
