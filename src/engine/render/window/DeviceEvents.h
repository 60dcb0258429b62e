#pragma once
#include "engine/base/math/Vector.h"

union SDL_Event;

namespace engine {

// Passes an event of the mouse, a finger or the keyboard on to InputFeed, and ignores all others. The screen
// lies `margin` from the window's left and lower edges.
void FeedDeviceEvent(const SDL_Event& event, Vector2 windowSize, Vector2 margin);

}  // namespace engine
