#include "engine/scene/loop/FramePace.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int DefaultRate = 60;
// Where the display sets the pace, the grid runs ahead of it. It then only holds back a driver that does not wait.
constexpr double LeadOverDisplay = 1.1;

int RateOf(int target) { return target > 0 ? target : DefaultRate; }

}  // namespace

bool FramePace::FollowsDisplay(int targetRate) { return DisplayRate > 0 && RateOf(targetRate) >= DisplayRate - 1; }

FramePace::Moment FramePace::Next(Moment now, int targetRate) {
  const double rate = FollowsDisplay(targetRate) ? DisplayRate * LeadOverDisplay : RateOf(targetRate);
  const auto period = std::chrono::round<Moment::duration>(std::chrono::duration<double>(1 / rate));
  // Time that a slow frame has lost is not made up for.
  return due_ = std::max(due_ + period, now);
}

}  // namespace engine
