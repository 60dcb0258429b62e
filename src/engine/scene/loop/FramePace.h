#pragma once
#include <chrono>

namespace engine {

// When frames begin. They keep to a grid, so that a sleep which ends late does not lower the rate.
class FramePace {
 public:
  using Moment = std::chrono::steady_clock::time_point;

  // The rate of the display whose vertical sync each frame waits for; 0 when there is none.
  static inline int DisplayRate = 0;
  // Whether that display sets the pace, since it is no faster than the frames may be.
  static bool FollowsDisplay(int targetRate);

  explicit FramePace(Moment first) : due_(first) {}

  // Called at `now`, when a frame has ended. A `targetRate` below 1 means 60.
  Moment Next(Moment now, int targetRate);

 private:
  Moment due_;
};

}  // namespace engine
