#include "engine/input/Input.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/input/InputState.h"

namespace engine {
namespace Input {
namespace {

using detail::InputState;

constexpr float MouseAxisScale = 0.1f;

InputState& State() { return InputState::Get(); }

bool Has(const std::bitset<InputState::KeyCount>& keys, KeyCode key) {
  return size_t(key) < keys.size() && keys[size_t(key)];
}
bool EitherHeld(KeyCode one, KeyCode other) { return KeyHeld(one) || KeyHeld(other); }

bool ButtonIs(int button, bool Pointer::*state) {
  const Pointer* pointer = State().ForButton(button);
  return pointer && pointer->*state;
}

}  // namespace

bool KeyHeld(KeyCode key) { return Has(State().Held, key); }
bool KeyWentDown(KeyCode key) { return Has(State().WentDown, key); }
bool KeyWentUp(KeyCode key) { return Has(State().WentUp, key); }
bool Shift() { return EitherHeld(KeyCode::LeftShift, KeyCode::RightShift); }
bool Control() { return EitherHeld(KeyCode::LeftControl, KeyCode::RightControl); }
bool Alt() { return EitherHeld(KeyCode::LeftAlt, KeyCode::RightAlt); }
const std::vector<Keystroke>& Keystrokes() { return State().Keystrokes; }

bool ButtonHeld(int button) { return ButtonIs(button, &Pointer::IsDown); }
bool ButtonWentDown(int button) { return ButtonIs(button, &Pointer::WentDown); }
bool ButtonWentUp(int button) { return ButtonIs(button, &Pointer::WentUp); }
Vector2 PointerPosition() { return State().Position; }
Vector2 Wheel() { return State().Wheel; }

const std::vector<Touch>& Touches() { return State().Touches; }
int TouchCount() { return static_cast<int>(Touches().size()); }
Touch GetTouch(int index) { return Touches().at(index); }
const std::vector<Pointer>& Pointers() { return State().Pointers; }

float Axis(std::string_view name) {
  return name == "Horizontal" ? State().KeyAxes.x : name == "Vertical" ? State().KeyAxes.y : RawAxis(name);
}

float RawAxis(std::string_view name) {
  using enum KeyCode;
  if (name == "Horizontal") return EitherHeld(D, RightArrow) - EitherHeld(A, LeftArrow);
  if (name == "Vertical") return EitherHeld(W, UpArrow) - EitherHeld(S, DownArrow);
  if (name == "Mouse X") return State().Movement.x * MouseAxisScale;
  if (name == "Mouse Y") return State().Movement.y * MouseAxisScale;
  if (name == "Mouse ScrollWheel") return State().Wheel.y * MouseAxisScale;
  Log::Error("There is no input axis \"{0}\"", name);
  return 0;
}

Signal<const InputEvent&>& Events() { return State().Events; }

bool IsPointerOverUi(int id) {
  const Pointer* pointer = id == 0 || id == Pointer::Mouse ? State().ForButton(0) : State().Find(id);
  return pointer && State().UiProbe && State().UiProbe(pointer->Position);
}

void SetUiProbe(std::function<bool(Vector2)> probe) { State().UiProbe = std::move(probe); }

}  // namespace Input

DESCRIBE(Touch) { type.Fields<&Touch::FingerId, &Touch::Phase, &Touch::Position, &Touch::Delta>(); }

DESCRIBE(InputEvent) {
  using E = InputEvent;
  type.Fields<&E::Kind, &E::Key, &E::Button, &E::Position, &E::Delta>().Properties<&E::IsKey>();
}

DESCRIBE_NAMESPACE(engine::Input) {
  using namespace Input;
  type.Methods<&KeyHeld, &KeyWentDown, &KeyWentUp, &Shift, &Control, &Alt, &PointerPosition, &Wheel, &Touches,
               &TouchCount, &GetTouch, &Axis, &RawAxis>();
  type.Methods<&ButtonHeld>().Defaults({0});
  type.Methods<&ButtonWentDown>().Defaults({0});
  type.Methods<&ButtonWentUp>().Defaults({0});
  type.Methods<&IsPointerOverUi>().Defaults({Pointer::Mouse});
}

}  // namespace engine
