#pragma once
#include "engine/base/math/Shapes.h"
#include "engine/render/gl/GlSurface.h"
#include "engine/render/window/Cursor.h"

struct SDL_Cursor;
struct SDL_Window;
struct SDL_WindowEvent;

namespace engine {

// The application's one window, opened at the start unless it is headless. The screen keeps the shape that
// the settings first gave it, and is as large as fits in the window's middle. Closing it quits. The application is
// paused while another window has the keyboard, and from a sleep of the machine until the next press.
class Window : public GlSurface {
 public:
  ~Window() override;

  // As large as the settings say, or as much smaller as the desktop demands. Throws std::runtime_error.
  void Open();
  // Takes in what happened since the last frame. `timeAsleep` is the machine's, in seconds since it was started.
  void Poll(double timeAsleep);

  bool IsShown() const override { return true; }
  Vector2 Margin() const override { return margin_; }
  void Swap() override;

 private:
  void Handle(const SDL_WindowEvent& event);
  void LearnDisplayRate();
  void LeaveAlone();
  void SetPaused(bool paused);
  Vector2 PublishSize();
  void ShowCursor(const Cursor::Look& look);
  void FollowEditing();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  SDL_Cursor* cursor_ = nullptr;
  Cursor::Look look_;
  Vector2 shape_, margin_;
  Rect editedAt_;          // as the input method was last told, from the window's top left
  bool isSynced_ = false;  // whether frames can wait for the display
  int swapInterval_ = 1;
  bool paused_ = false;
  std::optional<double> timeAsleep_;
  bool isTiny_ = false;
};

}  // namespace engine
