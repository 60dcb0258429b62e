#pragma once
#include "engine/base/math/Vector.h"
#include "engine/input/KeyCode.h"

union SDL_Event;
struct SDL_Keysym;

namespace engine {

// Passes an event of the mouse, a finger or the keyboard on to InputFeed, and ignores all others. The screen
// lies `margin` from the window's left and lower edges.
void FeedDeviceEvent(const SDL_Event& event, Vector2 windowSize, Vector2 margin);

// A key counts by what it types. For a letter that the layout lacks, as the Russian one lacks all Latin ones, its usual
// key stands.
std::optional<KeyCode> KeyOf(const SDL_Keysym& pressed, bool (*layoutHas)(int letter));

}  // namespace engine
