#include "engine/render/window/DeviceEvents.h"

#include <SDL_events.h>

#include "engine/input/InputFeed.h"

namespace engine {
namespace {

constexpr std::pair<SDL_Keycode, KeyCode> NamedKeys[] = {
    {SDLK_UP, KeyCode::UpArrow},
    {SDLK_DOWN, KeyCode::DownArrow},
    {SDLK_RIGHT, KeyCode::RightArrow},
    {SDLK_LEFT, KeyCode::LeftArrow},
    {SDLK_INSERT, KeyCode::Insert},
    {SDLK_HOME, KeyCode::Home},
    {SDLK_END, KeyCode::End},
    {SDLK_PAGEUP, KeyCode::PageUp},
    {SDLK_PAGEDOWN, KeyCode::PageDown},
    {SDLK_PAUSE, KeyCode::Pause},
    {SDLK_KP_0, KeyCode::Keypad0},
    {SDLK_KP_PERIOD, KeyCode::KeypadPeriod},
    {SDLK_KP_DIVIDE, KeyCode::KeypadDivide},
    {SDLK_KP_MULTIPLY, KeyCode::KeypadMultiply},
    {SDLK_KP_MINUS, KeyCode::KeypadMinus},
    {SDLK_KP_PLUS, KeyCode::KeypadPlus},
    {SDLK_KP_ENTER, KeyCode::KeypadEnter},
    {SDLK_KP_EQUALS, KeyCode::KeypadEquals},
    {SDLK_NUMLOCKCLEAR, KeyCode::NumLock},
    {SDLK_CAPSLOCK, KeyCode::CapsLock},
    {SDLK_SCROLLLOCK, KeyCode::ScrollLock},
    {SDLK_RSHIFT, KeyCode::RightShift},
    {SDLK_LSHIFT, KeyCode::LeftShift},
    {SDLK_RCTRL, KeyCode::RightControl},
    {SDLK_LCTRL, KeyCode::LeftControl},
    {SDLK_RALT, KeyCode::RightAlt},
    {SDLK_LALT, KeyCode::LeftAlt},
};

std::optional<int> ButtonOf(int button) {
  if (button == SDL_BUTTON_LEFT) return 0;
  if (button == SDL_BUTTON_RIGHT) return 1;
  return button == SDL_BUTTON_MIDDLE ? std::optional(2) : std::nullopt;
}

bool LayoutHas(SDL_Keycode letter) { return SDL_GetScancodeFromKey(letter) != SDL_SCANCODE_UNKNOWN; }

}  // namespace

std::optional<KeyCode> KeyOf(const SDL_Keysym& pressed, bool (*layoutHas)(int letter)) {
  const auto after = [](KeyCode first, int steps) { return static_cast<KeyCode>(static_cast<int>(first) + steps); };
  if (pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z) {
    const SDL_Keycode usual = SDLK_a + (pressed.scancode - SDL_SCANCODE_A);
    if (!layoutHas(usual)) return static_cast<KeyCode>(usual);
  }
  const SDL_Keycode key = pressed.sym;
  if (key > 0 && key <= SDLK_DELETE) return static_cast<KeyCode>(key);
  if (key >= SDLK_F1 && key <= SDLK_F12) return after(KeyCode::F1, key - SDLK_F1);
  if (key >= SDLK_KP_1 && key <= SDLK_KP_9) return after(KeyCode::Keypad1, key - SDLK_KP_1);
  for (const auto& [theirs, ours] : NamedKeys) {
    if (theirs == key) return ours;
  }
  return std::nullopt;
}

void FeedDeviceEvent(const SDL_Event& event, Vector2 windowSize, Vector2 margin) {
  const auto mouse = [&](const auto& place) { return Vector2{place.x + 0.5f, windowSize.y - place.y - 0.5f} - margin; };
  const auto finger = [&] { return Scale({event.tfinger.x, 1 - event.tfinger.y}, windowSize) - margin; };
  switch (event.type) {
    case SDL_MOUSEMOTION:
      return InputFeed::MouseMove(mouse(event.motion));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (const auto button = ButtonOf(event.button.button))
        (event.type == SDL_MOUSEBUTTONDOWN ? InputFeed::MouseDown : InputFeed::MouseUp)(mouse(event.button), *button);
      return;
    case SDL_MOUSEWHEEL:
      return InputFeed::Wheel({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
      return InputFeed::TouchDown(event.tfinger.fingerId, finger());
    case SDL_FINGERMOTION:
      return InputFeed::TouchMove(event.tfinger.fingerId, finger());
    case SDL_FINGERUP:
      return InputFeed::TouchUp(event.tfinger.fingerId, finger());
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      if (const auto key = KeyOf(event.key.keysym, &LayoutHas))
        (event.type == SDL_KEYDOWN ? InputFeed::KeyDown : InputFeed::KeyUp)(*key);
      return;
    case SDL_TEXTINPUT:
      return InputFeed::Text(event.text.text);
  }
}

}  // namespace engine
