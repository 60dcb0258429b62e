#pragma once
#include <string>

#include "engine/base/math/Vector.h"
#include "engine/input/KeyCode.h"

// What the window and tests tell of the devices, on the main thread. It takes effect in the next Loop::Phase::Input, in
// the order it was fed; what follows a pointer's press or release waits one frame more, so that no tap is too short to
// be seen. Positions are pixels from the screen's bottom left. A value that makes no sense is refused with an error.
namespace engine::InputFeed {

// The place in Loop::Phase::Input at which it takes effect. Devices are polled before.
inline constexpr int Order = 100;

void MouseMove(Vector2 position);
// Buttons are 0 (primary), 1 (secondary) and 2 (middle).
void MouseDown(Vector2 position, int button = 0);
void MouseUp(Vector2 position, int button = 0);
void Wheel(Vector2 notches);

// `finger` is any number that tells the fingers apart; the game sees the lowest free one from 0.
void TouchDown(int64_t finger, Vector2 position);
void TouchMove(int64_t finger, Vector2 position);
void TouchUp(int64_t finger, Vector2 position);

// For a key that is held already it is a repeat, which only text editing and Input::Events see.
void KeyDown(KeyCode key);
void KeyUp(KeyCode key);
void Text(std::string typed);

// The window lost the devices: keys go up, fingers and buttons are canceled.
void ReleaseAll();

}  // namespace engine::InputFeed
