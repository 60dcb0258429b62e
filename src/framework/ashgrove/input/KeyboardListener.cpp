/*
 * Tracks held keys from the engine's input events while enabled, and passes the changes on as
 * signals. The list is updated before the signals fire, so a handler that asks about the key sees
 * its new state.
 */
#include "framework/ashgrove/input/KeyboardListener.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Input {

void KeyboardListener::OnEnable() { engine::Input::Events().Add(On<&KeyboardListener::OnInput>(this)); }
void KeyboardListener::OnDisable() { engine::Input::Events().Remove(On<&KeyboardListener::OnInput>(this)); }

void KeyboardListener::OnInput(const InputEvent& event) {
  if (!event.IsKey()) return;
  if (event.Kind == InputEventKind::KeyUp) {
    // A release whose press was not recorded raises no key-up signal, but still reaches the
    // general one below.
    if (std::erase(pressedKeys_, event.Key) > 0) OnKeyUp(event.Key);
  } else if (!CheckKey(event.Key)) {
    pressedKeys_.push_back(event.Key);
    OnKeyDown(event.Key);
  }
  OnKeyAction(event.Key, event.Kind);
}

DESCRIBE(KeyboardListener) {
  using K = KeyboardListener;
  type.State<&K::OnKeyAction, &K::OnKeyDown, &K::OnKeyUp, &K::is_init>()
      .Properties<&K::Shift, &K::Control, &K::Alter, &K::CapsLock, &K::Tab, &K::Space>()
      .Methods<&K::Init, &K::GetKeyList>()
      .Method<Overload<bool(KeyCode) const>(&K::CheckKey)>("CheckKey")
      .Method<Overload<bool(int) const>(&K::CheckKey)>("CheckKey");
}

}  // namespace Ashgrove::Input
