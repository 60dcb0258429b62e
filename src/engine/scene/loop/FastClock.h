#pragma once
#include <chrono>

// Playing faster than real time. Frames follow each other without a wait, the wall clock moves with them, and a frame
// waits for the work that holds the clock (ClockHold), so that a request or a job takes no game time and a run comes
// out the same from the same seed.
namespace engine::FastClock {

inline constexpr float FrameTime = 1.0f / 60;

// Lasts until the application shuts down. It also serves a test that steps its frames by hand.
void Start();
bool IsOn();
// From any thread. While it is off, frames wait for nothing: for a trial that keeps an answer back on purpose.
void SetWaiting(bool waits);
// How long the program's frames last from the next one on, for playing as a slower machine would.
void SetFrameTime(float seconds);
float NextFrameTime();

// Makes the main thread's calls until nothing holds the clock and none is left. False when that would take longer. Also
// for a fast clock that is not running.
bool Settle(std::chrono::duration<float> longest);

// The loop's side. Work that takes more than a few seconds is no longer waited out: frames go on beside it, at the pace
// of real time.
void SettleFrame();
void Stop();

}  // namespace engine::FastClock
