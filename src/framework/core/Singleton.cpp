#include "framework/core/Singleton.h"

#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace {

constinit std::mutex mutex;
constinit std::vector<std::function<void()>> resets;

std::function<void()> TakeLatestReset() {
  const std::lock_guard lock(mutex);
  if (resets.empty()) return nullptr;
  std::function<void()> reset = std::move(resets.back());
  resets.pop_back();
  return reset;
}

}  // namespace

void Singletons::AtShutdown(std::function<void()> reset) {
  const std::lock_guard lock(mutex);
  resets.push_back(std::move(reset));
}

// After the last scene object and task are gone, which may still use singletons, and before the engine's services go.
AT_STAGE(ResetSingletons, Stage::EngineShutdown, -1000) {
  while (const auto reset = TakeLatestReset()) Guard(reset);
}
