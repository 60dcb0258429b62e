#pragma once
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/math/Vector.h"
#include "engine/input/KeyCode.h"

namespace engine {

DESCRIBED_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled);

struct Touch {
  int FingerId = 0;
  TouchPhase Phase = TouchPhase::Began;
  Vector2 Position;
  Vector2 Delta;  // since the last frame

  DESCRIBED(Touch)
};

// A finger or a mouse button as it is in this frame. It never goes down and up in the same frame.
struct Pointer {
  // Fingers count from 0. The mouse's second and third button are -2 and -3.
  static constexpr int Mouse = -1;

  int Id = Mouse;
  Vector2 Position;
  Vector2 Delta;
  bool IsDown = false;
  bool WentDown = false;
  bool WentUp = false;
  bool WasCanceled = false;  // it went up because the system took it away
};

DESCRIBED_ENUM(InputEventKind, MouseDown, MouseUp, MouseMove, MouseDrag, KeyDown, KeyUp, ScrollWheel);

// Unlike everywhere else, these positions and movements are from the screen's top left, with y downwards.
struct InputEvent {
  InputEventKind Kind = InputEventKind::MouseDown;
  KeyCode Key = KeyCode::None_;
  int Button = 0;
  Vector2 Position;
  Vector2 Delta;

  bool IsKey() const { return Kind == InputEventKind::KeyDown || Kind == InputEventKind::KeyUp; }

  DESCRIBED(InputEvent)
};

// For editing text: a key, also when it repeats, or what was typed.
struct Keystroke {
  KeyCode Key = KeyCode::None_;
  std::string Text;
  bool Shift = false, Control = false;  // held when the key went down
};

// The devices as they are in this frame: nothing changes between one frame's start and the next, so fixed steps see
// the same edges as frame hooks. Positions are pixels from the screen's bottom left.
namespace Input {

bool KeyHeld(KeyCode key);
bool KeyWentDown(KeyCode key);
bool KeyWentUp(KeyCode key);
// The left or the right one is held.
bool Shift();
bool Control();
bool Alt();
const std::vector<Keystroke>& Keystrokes();

// Buttons are 0 (primary), 1 and 2. The first finger stands in for the mouse and its primary button.
bool ButtonHeld(int button = 0);
bool ButtonWentDown(int button = 0);
bool ButtonWentUp(int button = 0);
Vector2 PointerPosition();
// In notches; y is positive away from the user.
Vector2 Wheel();

// In the order in which they began. The mouse is touch 0 while its primary button is down and no finger is.
const std::vector<Touch>& Touches();
int TouchCount();
// Throws std::out_of_range.
Touch GetTouch(int index);
// Each finger and mouse button once, with neither standing in for the other. The mouse is there once it was used.
const std::vector<Pointer>& Pointers();

// "Horizontal" and "Vertical" are -1..1 from the arrows and W, A, S, D, and take a third of a second to get there
// unless they are read raw. "Mouse X" and "Mouse Y" are a tenth of the pixels moved, "Mouse ScrollWheel" of the
// notches.
float Axis(std::string_view name);
float RawAxis(std::string_view name);

// Raised at the frame's start, for each press, key repeat, release and movement. Each listener is a boundary for
// exceptions.
Signal<const InputEvent&>& Events();

// Takes a touch's finger id or a pointer's id; without one, whatever PointerPosition follows.
bool IsPointerOverUi(int id = Pointer::Mouse);
// Who answers that, for a place on the screen. Lasts until the application shuts down.
void SetUiProbe(std::function<bool(Vector2)> probe);

}  // namespace Input
}  // namespace engine
