/*
 * Runs actions on workers, within a limit, or on the main thread in a frame. Run sends actions
 * with an owner and those from Lua to Dispatch, and gives others to a worker, for which the caller
 * may have to wait. Dispatch queues an action for a coming frame or for a later time, and OnFrame
 * runs what is due.
 */
#include "framework/ashgrove/threads/ThreadManager.h"

#include <condition_variable>

#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ashgrove::Common::Controller {
namespace {

struct DelayedQueueItem {
  float time;
  Callback<> action;
};

// Outside the component, which only the main thread may touch.
std::mutex mutex;
std::condition_variable slotFreed;
// Counted from TakeSlot on, before the worker has begun, so actions that still wait for a worker
// take up slots too.
int unfinished = 0;
std::vector<Callback<>> nextFrame;
std::vector<DelayedQueueItem> delayed;  // on the main thread

thread_local bool holdsSlot = false;

void RunAndReport(const Callback<>& action) {
  try {
    action();
  } catch (...) {
    Log::Info(MessageOf(std::current_exception()));
  }
}

// An action that waited for a slot could wait for its own.
bool TakeSlot() {
  // At least one slot, since with a limit of 0 each caller would wait for ever.
  const auto isFree = [] { return unfinished < std::max(ThreadManager::maxThreads, 1); };
  std::unique_lock lock(mutex);
  if (holdsSlot && !isFree()) return false;
  slotFreed.wait(lock, isFree);
  ++unfinished;
  return true;
}

void RunInSlot(const Callback<>& action) {
  holdsSlot = true;
  // Exceptions are caught and logged inside, so the slot is given back after a failure too.
  RunAndReport(action);
  holdsSlot = false;
  const std::lock_guard lock(mutex);
  --unfinished;
  slotFreed.notify_all();
}

std::vector<Callback<>> TakeNextFrame() {
  const std::lock_guard lock(mutex);
  // Actions dispatched while these run go into the emptied list and wait for the next frame.
  return std::exchange(nextFrame, {});
}

// Due actions run in the order they were queued, not by their times. They are moved out first
// because a running action may add to `delayed`.
std::vector<DelayedQueueItem> TakeDue() {
  const auto isDue = [](const DelayedQueueItem& item) { return item.time <= Time::Now(); };
  std::vector<DelayedQueueItem> due;
  std::ranges::copy_if(delayed, std::back_inserter(due), isDue);
  std::erase_if(delayed, isDue);
  return due;
}

}  // namespace

AT_STAGE(DropDispatchedActions, Stage::Shutdown) {
  TakeNextFrame();
  delayed.clear();
  ThreadManager::maxThreads = ThreadManager::DefaultMaxThreads;
}

void ThreadManager::Initialize() {
  if (MainThread::IsCurrent() && !Application::IsQuitting()) CreateInstance();
}

bool ThreadManager::Run(Callback<> action) {
  Initialize();
  if (action.HasOwner() || Lua::IsScripted(action.Identity())) {
    Dispatch([action] { RunAndReport(action); });
  } else if (TakeSlot()) {
    Workers::Run([action] { RunInSlot(action); });
  } else {
    // With a limit of 1, an action on a worker that calls Run gets no second slot, so the inner
    // one runs here, before Run returns.
    RunAndReport(action);
  }
  return true;
}

void ThreadManager::Dispatch(Callback<> action, float time) {
  Initialize();
  // This list has no lock, so a delay may be given only on the main thread.
  if (time != 0) return delayed.push_back({Time::Now() + time, std::move(action)});
  const std::lock_guard lock(mutex);
  nextFrame.push_back(std::move(action));
}

void ThreadManager::OnFrame() {
  for (const Callback<>& action : TakeNextFrame()) action();
  for (const DelayedQueueItem& item : TakeDue()) item.action();
}

DESCRIBE(ThreadManager) {
  type.State<&ThreadManager::maxThreads>()
      .Methods<&ThreadManager::Initialize, &ThreadManager::Run, &ThreadManager::Dispatch>()
      .Defaults({0.0f});
}

}  // namespace Ashgrove::Common::Controller
