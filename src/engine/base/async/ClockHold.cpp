#include "engine/base/async/ClockHold.h"

#include <atomic>

namespace engine {
namespace {

constinit std::atomic<int> holds = 0;

}  // namespace

ClockHold::ClockHold() { ++holds; }
ClockHold::~ClockHold() { --holds; }
bool ClockHold::AnyExists() { return holds > 0; }

}  // namespace engine
