#pragma once
#include "engine/base/math/Vector.h"

union SDL_Event;

namespace engine {

// Passes an event of the mouse, a finger or the keyboard on to InputFeed, and ignores all others.
void FeedDeviceEvent(const SDL_Event& event, Vector2 windowSize);

}  // namespace engine
