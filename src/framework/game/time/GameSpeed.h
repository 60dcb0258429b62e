#pragma once

namespace GameHelper {

// Pauses are counted: time stands still until each has been resumed, and then runs at speed 1 whatever it was before.
void GamePause();
void GameResume();
// Resumes them all.
void EndAllPauses();
// By the time scale, not by the counter.
bool IsGamePause();
// Passes the counter by.
void SetGameSpeed(float speed);
float GetFixedDeltaTime();

}  // namespace GameHelper

// A frame time with a pause of its own.
namespace GameTime {

extern bool isPaused;
float deltaTime();

}  // namespace GameTime
