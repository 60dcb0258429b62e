/*
 * Gathers waits and undo steps for a single Release. Both lists are moved out before anything
 * runs, so an undo that calls back into the object cannot disturb the loops.
 */
#include "framework/core/Holdings.h"

#include <ranges>

#include "engine/base/Log.h"

using namespace engine;

RoutineHandle Holdings::Keep(RoutineHandle wait) {
  // Ended waits are dropped here, so a long-lived owner's list does not keep growing.
  std::erase_if(waits_, [](const RoutineHandle& other) { return !other.IsRunning(); });
  if (wait.IsRunning()) waits_.push_back(wait);
  return wait;
}

void Holdings::Release() {
  const std::vector<RoutineHandle> waits = std::exchange(waits_, {});
  const std::vector<std::function<void()>> undos = std::exchange(undos_, {});
  for (const RoutineHandle& wait : waits) wait.Stop();
  for (const std::function<void()>& undo : undos | std::views::reverse) Guard(undo);
}
