#include "engine/base/async/Task.h"

#include "engine/base/Log.h"

namespace engine {
namespace {

// Never destroyed: at the program's end, what the frames refer to may be gone.
std::vector<detail::TaskCore*>& Running() {
  static auto& running = *new std::vector<detail::TaskCore*>;
  return running;
}

}  // namespace

namespace detail {

TaskCore::~TaskCore() {
  if (Error && !ErrorWasSeen) Log::Exception(Error, "in a task that nobody awaited");
}

void TaskCore::Begin(std::coroutine_handle<> frame) {
  frame_ = frame;
  runningIndex_ = Running().size();
  Running().push_back(this);
}

void TaskCore::LeaveFrame() {
  frame_ = nullptr;
  Running().back()->runningIndex_ = runningIndex_;
  Running()[runningIndex_] = Running().back();
  Running().pop_back();
}

void TaskCore::Resume() {
  if (frame_) frame_.resume();
}

void TaskCore::Finish() {
  Done = true;
  if (waiting_.empty()) return;
  const auto self = shared_from_this();
  for (const auto& next : std::exchange(waiting_, {})) Guard(next);
}

void TaskCore::Then(std::function<void()> next) {
  if (Done) {
    next();
  } else {
    waiting_.push_back(std::move(next));
  }
}

void TaskCore::ThrowIfFailed() {
  if (!Done) throw std::logic_error("the task is not done yet");
  if (!Error) return;
  ErrorWasSeen = true;
  std::rethrow_exception(Error);
}

void TaskCore::AbandonAll() {
  while (!Running().empty()) {
    const auto task = Running().back()->shared_from_this();
    const std::coroutine_handle<> frame = task->frame_;
    task->LeaveFrame();
    task->waiting_.clear();
    frame.destroy();
  }
}

}  // namespace detail

Task<> WhenAll(std::vector<Task<>> tasks) {
  std::exception_ptr first;
  for (const Task<>& task : tasks) {
    try {
      co_await task;
    } catch (...) {
      if (first) Log::Exception(std::current_exception());
      if (!first) first = std::current_exception();
    }
  }
  if (first) std::rethrow_exception(first);
}

}  // namespace engine
