/*
 * Runs a coroutine and the routines nested in it as one unit that can be stopped between steps. A
 * wait resumes the innermost frame; when that ends, its finisher hands control to its caller
 * within the same step. Handles and pending waits share ownership, and End destroys the frames and
 * lets the waiters go on.
 */
#include "engine/scene/loop/Routine.h"

#include <optional>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

namespace engine {

// Owned by its handles and by whatever it waits for.
class detail::RunningRoutine : public Resumable, public std::enable_shared_from_this<RunningRoutine> {
 public:
  explicit RunningRoutine(Routine routine) : Innermost(routine.frame_), routine_(std::move(routine)) {
    routine_->frame_.promise().Running = this;
  }

  bool IsRunning() const { return routine_ && !stopped_; }

  void Resume() override {
    if (!IsRunning()) return;
    // The step may drop the last handle; without this reference, the lines after it would touch a
    // destroyed object.
    const auto self = shared_from_this();
    inStep_ = true;
    Innermost.resume();
    inStep_ = false;
    if (const auto error = routine_->frame_.promise().Error) Log::Exception(error, "in a routine");
    if (stopped_ || routine_->frame_.done()) End();
  }

  void Stop() {
    if (!IsRunning()) return;
    stopped_ = true;
    // A coroutine cannot be destroyed while it executes, so Resume ends it once the step suspends.
    if (!inStep_) End();
  }

  std::coroutine_handle<> Innermost;
  std::vector<Continuation> Waiting;

 private:
  void End() {
    const auto self = shared_from_this();
    // Set before the frames go, so that a destructor in them which calls Stop or Resume finds
    // nothing running.
    const bool wasStopped = std::exchange(stopped_, true);
    routine_.reset();
    // Stopping is done in the middle of other work, such as destroying the host; those who wait go on a frame later.
    for (Continuation& next : std::exchange(Waiting, {}))
      wasStopped ? NextFrame().Suspend(std::move(next)) : next->Resume();
  }

  std::optional<Routine> routine_;
  bool inStep_ = false;
  bool stopped_ = false;
};

// Nested routines share their caller's Running, so the frame that waited last is the one resumed.
Continuation Routine::promise_type::ContinueAt(std::coroutine_handle<> frame) {
  Running->Innermost = frame;
  return Running->shared_from_this();
}

RoutineHandle::RoutineHandle(Routine routine)
    : routine_(std::make_shared<detail::RunningRoutine>(std::move(routine))) {}

RoutineHandle RoutineHandle::Start(Routine routine) {
  const RoutineHandle handle(std::move(routine));
  handle.RunFirstStep();
  return handle;
}

void RoutineHandle::RunFirstStep() const { routine_->Resume(); }

void RoutineHandle::Stop() const {
  if (routine_) routine_->Stop();
}

bool RoutineHandle::IsRunning() const { return routine_ && routine_->IsRunning(); }

void RoutineHandle::Suspend(Continuation next) const { routine_->Waiting.push_back(std::move(next)); }

DESCRIBE(RoutineHandle) { type.Methods<&RoutineHandle::Stop, &RoutineHandle::IsRunning>(); }

}  // namespace engine
