#pragma once

namespace engine {

// Stands for work outside the loop that the game waits for: a worker's job, a request, a download. While one exists,
// on any thread, the fast clock (scene/loop/FastClock.h) does not run ahead. Each copy holds by itself.
//
// Keep it until the outcome has been posted to the main thread. Posted calls are made while the clock is held, but no
// frames, so its end must not wait for a frame.
class ClockHold {
 public:
  ClockHold();
  ClockHold(const ClockHold&) : ClockHold() {}
  ClockHold& operator=(const ClockHold&) = default;
  ~ClockHold();

  static bool AnyExists();
};

}  // namespace engine
