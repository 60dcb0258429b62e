#include "engine/scene/loop/FramePace.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int DefaultRate = 60;
// Where the display sets the pace, the grid runs ahead of it. It then only holds back a driver that does not wait.
constexpr double LeadOverDisplay = 1.1;

}  // namespace

FramePace::Moment FramePace::Next(Moment now, int targetRate) {
  double rate = targetRate > 0 ? targetRate : DefaultRate;
  if (DisplayRate > 0 && rate >= DisplayRate - 1) rate = DisplayRate * LeadOverDisplay;
  const auto period = std::chrono::round<Moment::duration>(std::chrono::duration<double>(1 / rate));
  // Time that a slow frame has lost is not made up for.
  return due_ = std::max(due_ + period, now);
}

}  // namespace engine
