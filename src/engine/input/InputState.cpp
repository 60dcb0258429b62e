#include "engine/input/InputState.h"

#include "engine/scene/Application.h"

namespace engine::detail {

InputState& InputState::Get() {
  static InputState state;
  return state;
}

Pointer* InputState::Find(int id) {
  const auto found = std::ranges::find(Pointers, id, &Pointer::Id);
  return found == Pointers.end() ? nullptr : &*found;
}

const Pointer* InputState::ForButton(int button) {
  if (button < 0 || button >= ButtonCount) return nullptr;
  const Pointer* finger = button == 0 ? Find(0) : nullptr;
  return finger ? finger : Find(Pointer::Mouse - button);
}

AT_STAGE(ForgetInput, Stage::EngineShutdown) { InputState::Get() = {}; }

}  // namespace engine::detail
