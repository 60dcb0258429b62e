#include "engine/render/window/Window.h"

#include <SDL.h>
#include <time.h>

#include "engine/base/Log.h"
#include "engine/input/InputFeed.h"
#include "engine/input/InputMethod.h"
#include "engine/render/Graphics.h"
#include "engine/render/gl/GlDevice.h"
#include "engine/render/window/DeviceEvents.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/FastClock.h"
#include "engine/scene/loop/FramePace.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

constexpr float ShareOfDesktop = 0.92f;  // leaves room for the title bar
constexpr int SmallestUsefulSide = 16;
constexpr double ShortestSleep = 1;  // seconds

Window* shownWindow = nullptr;

// Left to itself, SDL would make a window that nobody sees.
bool HasDisplay() {
  return std::ranges::any_of(std::array{"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}, [](const char* name) {
    const char* value = std::getenv(name);
    return value && *value;
  });
}

void StartVideo() {
  if (!HasDisplay()) throw std::runtime_error("there is no display");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // the input method itself shows what is not a word yet
  SDL_SetHint(SDL_HINT_VIDEODRIVER, std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
}

double SecondsOf(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + time.tv_nsec / 1e9;
}

bool IsPress(const SDL_Event& event) {
  return event.type == SDL_KEYDOWN || event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN;
}

}  // namespace

Window::~Window() {
  shownWindow = nullptr;
  FramePace::DisplayRate = 0;
  if (cursor_) SDL_FreeCursor(cursor_);
  if (context_) SDL_GL_DeleteContext(context_);
  if (window_) SDL_DestroyWindow(window_);
  SDL_Quit();
}

void Window::Open() {
  StartVideo();
  const ApplicationSettings& settings = Application::Settings();
  Vector2 size{static_cast<float>(settings.ScreenWidth), static_cast<float>(settings.ScreenHeight)};
  shape_ = size;
  if (SDL_Rect desktop; SDL_GetDisplayUsableBounds(0, &desktop) == 0)
    size *= std::min({1.0f, desktop.w * ShareOfDesktop / size.x, desktop.h * ShareOfDesktop / size.y});

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  for (const auto channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(channel, 8);
  window_ = SDL_CreateWindow(settings.ProductName.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                             RoundHalfUp(size.x), RoundHalfUp(size.y), SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
  if (!window_ || !(context_ = SDL_GL_CreateContext(window_))) throw std::runtime_error(SDL_GetError());
  isSynced_ = SDL_GL_SetSwapInterval(swapInterval_) == 0;
  LearnDisplayRate();
  PublishSize();
  shownWindow = this;
}

Vector2 Window::PublishSize() {
  int width, height;
  SDL_GetWindowSize(window_, &width, &height);
  const bool isTiny = std::min(width, height) < SmallestUsefulSide;
  if (!std::exchange(isTiny_, isTiny) && isTiny)
    Log::Warning("The window is too small to show the game: {0} x {1} pixels", width, height);
  ApplicationSettings& settings = Application::Settings();
  const Vector2 fitted = shape_ * std::min(width / shape_.x, height / shape_.y);
  settings.ScreenWidth = std::max(RoundHalfUp(fitted.x), 1);
  settings.ScreenHeight = std::max(RoundHalfUp(fitted.y), 1);
  margin_ = {std::floor((width - settings.ScreenWidth) / 2.0f), std::floor((height - settings.ScreenHeight) / 2.0f)};
  return {static_cast<float>(width), static_cast<float>(height)};
}

void Window::Poll(double timeAsleep) {
  if (timeAsleep - std::exchange(timeAsleep_, timeAsleep).value_or(timeAsleep) > ShortestSleep) LeaveAlone();
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (event.type == SDL_QUIT) Application::Quit();
    if (IsPress(event)) SetPaused(false);
    if (event.type == SDL_WINDOWEVENT) Handle(event.window);
    const Vector2 size = PublishSize();
    FeedDeviceEvent(event, size, margin_);
  }
  if (look_ != Cursor::Current()) ShowCursor(look_ = Cursor::Current());
  FollowEditing();
}

void Window::Handle(const SDL_WindowEvent& event) {
  if (event.event == SDL_WINDOWEVENT_DISPLAY_CHANGED) LearnDisplayRate();
  if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED) SetPaused(false);
  if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) LeaveAlone();
}

void Window::LearnDisplayRate() {
  SDL_DisplayMode mode;
  if (isSynced_ && SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode) == 0)
    FramePace::DisplayRate = mode.refresh_rate;
}

void Window::LeaveAlone() {
  InputFeed::ReleaseAll();
  SetPaused(true);
}

void Window::SetPaused(bool paused) {
  if (std::exchange(paused_, paused) != paused) Application::SetPaused(paused);
}

// SDL itself begins with text input on.
void Window::FollowEditing() {
  const std::optional<Rect> field = InputMethod::TakeField();
  if (field.has_value() != (SDL_IsTextInputActive() == SDL_TRUE)) field ? SDL_StartTextInput() : SDL_StopTextInput();
  if (!field) return;
  const float top = static_cast<float>(Application::Settings().ScreenHeight) - field->Max().y;
  const Rect place{margin_.x + field->x, margin_.y + top, field->Width, field->Height};
  if (std::exchange(editedAt_, place) == place) return;
  const SDL_Rect pixels{Truncate(place.x), Truncate(place.y), Truncate(place.Width), Truncate(place.Height)};
  SDL_SetTextInputRect(&pixels);
}

void Window::ShowCursor(const Cursor::Look& look) {
  SDL_Cursor* const former = std::exchange(cursor_, nullptr);
  if (look.Texture) {
    Picture picture = look.Texture->Read().UpsideDown();
    const int width = picture.Width(), height = picture.Height();
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(picture.Data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    cursor_ = SDL_CreateColorCursor(surface, Clamp(Truncate(look.Hotspot.x), 0, width - 1),
                                    Clamp(Truncate(look.Hotspot.y), 0, height - 1));
    SDL_FreeSurface(surface);
  }
  SDL_SetCursor(cursor_ ? cursor_ : SDL_GetDefaultCursor());
  if (former) SDL_FreeCursor(former);
}

void Window::Swap() {
  // With -1 a late frame is shown at once, where the driver can do that. A display that is faster than the game finds
  // every frame late, and would tear it.
  const bool follows = FramePace::FollowsDisplay(Application::Settings().TargetFrameRate);
  const int interval = FastClock::IsOn() ? 0 : follows ? -1 : 1;
  if (isSynced_ && std::exchange(swapInterval_, interval) != interval && SDL_GL_SetSwapInterval(interval) != 0)
    SDL_GL_SetSwapInterval(1);
  SDL_GL_SwapWindow(window_);
}

AT_STAGE(OpenWindow, Stage::Engine) {
  if (Application::Settings().Headless) return;
  try {
    auto window = std::make_unique<Window>();
    window->Open();
    Graphics::SetDevice(MakeGlDevice(std::move(window)));
  } catch (const std::runtime_error& error) {
    return Log::Warning("The game is without a window: {0}", error.what());
  }
  Loop::Add(Loop::Phase::Input, [] {
    if (shownWindow) shownWindow->Poll(SecondsOf(CLOCK_BOOTTIME) - SecondsOf(CLOCK_MONOTONIC));
  });
}

}  // namespace engine
