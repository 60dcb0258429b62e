#include <SDL.h>

#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/render/window/DeviceEvents.h"
#include "engine/render/window/Window.h"
#include "engine/scene/Component.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::Contains, testing::ElementsAre, testing::HasSubstr;

namespace {

struct PauseWitness : Component {
  std::vector<bool> Heard;

  void OnApplicationPause(bool paused) override { Heard.push_back(paused); }
};

class Windows : public EngineTest {
 protected:
  // Keeps the graphics driver loaded. Were SDL to unload it, the leak checker would find the driver's own globals.
  Windows() { Graphics::DrawOffScreen(); }

  // "offscreen" is SDL's driver for a window that needs no display.
  static void Use(const char* driver) {
    for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(name);
    setenv("SDL_VIDEODRIVER", driver, true);
  }
  // Starts anew with a window.
  static void Open(const char* driver = "offscreen") {
    Use(driver);
    setenv("ALSOFT_DRIVERS", "null", true);
    ApplicationSettings settings = Application::Settings();
    settings.Headless = false;
    settings.ScreenWidth = 100;
    settings.ScreenHeight = 200;
    Application::Shutdown();
    Application::Start(settings, Stage::Engine);
    Step();
  }
  static void Send(SDL_Event event) {
    SDL_PushEvent(&event);
    Step();
  }
};

}  // namespace

TEST_F(Windows, WithoutADisplayTheGameGoesOn) {
  for (const char* driver : {"", "x11"}) {
    Open(driver);
    EXPECT_THAT(Logged.TakeWarnings(), Contains(HasSubstr("without a window")).Times(1));
    EXPECT_FALSE(Graphics::Device());
  }
}

TEST_F(Windows, FingersAndTheMouseCountFromTheBottomLeft) {
  Open();
  Send({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 77, .x = 0.25f, .y = 0.25f}});
  EXPECT_EQ(Input::GetTouch(0).Position, (Vector2{25, 150}));
  Send({.tfinger = {.type = SDL_FINGERUP, .fingerId = 77}});
  Step();
  Send({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT, .x = 10, .y = 0}});
  EXPECT_TRUE(Input::ButtonWentDown(1));
  EXPECT_EQ(Input::PointerPosition(), (Vector2{10.5f, 199.5f}));
}

TEST_F(Windows, InAnyShapeTheScreenIsWholeAndInTheMiddle) {
  Open();
  for (const auto& [width, height] : {std::pair{600, 400}, {200, 700}}) {
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), width, height);
    Send({.motion = {.type = SDL_MOUSEMOTION, .x = width / 2, .y = height / 2}});
    EXPECT_EQ(Graphics::Screen().Size(), (Vector2{200, 400}));
    EXPECT_EQ(Input::PointerPosition(), (Vector2{100.5f, 199.5f}));
  }
}

TEST_F(Windows, KeysArriveByTheirNumbersAndGoUpWithTheFocus) {
  Open();
  const Ref<PauseWitness> witness = SceneObject::Create("Witness")->AddComponent<PauseWitness>();
  const std::pair<SDL_Keycode, int> keys[] = {{SDLK_c, 99},     {SDLK_TAB, 9},    {SDLK_UP, 273},  {SDLK_F12, 293},
                                              {SDLK_KP_0, 256}, {SDLK_KP_9, 265}, {SDLK_LALT, 308}};
  for (const auto& [key, number] : keys) {
    Send({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = key}}});
    EXPECT_TRUE(Input::KeyWentDown(static_cast<KeyCode>(number))) << number;
  }
  Send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
  EXPECT_FALSE(Input::KeyHeld(KeyCode::C));
  Send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}});
  EXPECT_THAT(witness->Heard, ElementsAre(true, false));
}

TEST_F(Windows, TheUsualKeyStandsForALetterThatTheLayoutLacks) {
  using Letters = bool (*)(int);
  const Letters latin = [](int) { return true; }, other = [](int) { return false; };
  const std::tuple<const char*, Letters, SDL_Keysym, std::optional<KeyCode>> cases[] = {
      {"Russian", other, {.scancode = SDL_SCANCODE_W, .sym = 0x446}, KeyCode::W},
      {"Russian", other, {.scancode = SDL_SCANCODE_SEMICOLON, .sym = 0x436}, std::nullopt},
      {"Hebrew", other, {.scancode = SDL_SCANCODE_W, .sym = '\''}, KeyCode::W},
      {"Dvorak", latin, {.scancode = SDL_SCANCODE_W, .sym = ','}, KeyCode::Comma},
      {"Dvorak", latin, {.scancode = SDL_SCANCODE_COMMA, .sym = 'w'}, KeyCode::W},
      {"French", latin, {.scancode = SDL_SCANCODE_Q, .sym = 'a'}, KeyCode::A}};
  for (const auto& [layout, has, pressed, key] : cases)
    EXPECT_EQ(KeyOf(pressed, has), key) << layout << " " << pressed.scancode;
}

TEST_F(Windows, ASleepOfTheMachinePausesUntilTheNextPress) {
  const Ref<PauseWitness> witness = SceneObject::Create("Witness")->AddComponent<PauseWitness>();
  Use("offscreen");
  Window window;
  window.Open();
  for (const double asleep : {500.0, 500.2, 560.0}) window.Poll(asleep);
  EXPECT_THAT(witness->Heard, ElementsAre(true));
  SDL_Event press{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}};
  SDL_PushEvent(&press);
  window.Poll(560);
  EXPECT_THAT(witness->Heard, ElementsAre(true, false));
}

TEST_F(Windows, TheInputMethodGetsTheKeysOnlyWhileATextIsEdited) {
  Open();
  SceneObject::Create("EventSystem")->AddComponent<PointerDispatcher>();
  const Ref<TextInput> field = SceneObject::Create("Field")->AddComponent<TextInput>();
  for (const bool edited : {false, true, false, true}) {
    field->SetFocused(edited);
    Step(2);
    EXPECT_EQ(SDL_IsTextInputActive() == SDL_TRUE, edited);
  }
  field->Owner().DestroyNow();
  Step(2);
  EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(Windows, TheScreenFollowsItAndClosingQuits) {
  Open();
  SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1, 1);
  Step(3);
  EXPECT_EQ(Graphics::GrabScreen().Width(), 1);
  EXPECT_THAT(Logged.TakeWarnings(), Contains(HasSubstr("too small")).Times(1));
  Send({.type = SDL_QUIT});
  EXPECT_TRUE(Application::IsQuitting());
}
