#pragma once
#include <exception>
#include <vector>

#include "engine/scene/loop/Waits.h"

namespace engine {

namespace detail {
class RunningRoutine;
}

// Timed steps that can be stopped. Calling the function only prepares them: they begin with Component::StartRoutine,
// RoutineHandle::Start, or when another routine awaits them as a part of itself.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  struct promise_type : detail::OwnerPin {
    using OwnerPin::OwnerPin;

    struct Finisher {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(Frame self) noexcept { return self.promise().Caller; }
      void await_resume() noexcept {}
    };

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    Finisher final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { Error = std::current_exception(); }
    Continuation ContinueAt(std::coroutine_handle<> frame);

    detail::RunningRoutine* Running = nullptr;
    std::coroutine_handle<> Caller = std::noop_coroutine();
    std::exception_ptr Error;
  };

  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  ~Routine() {
    if (frame_) frame_.destroy();
  }

  bool await_ready() const { return false; }
  Frame await_suspend(Frame caller) const {
    frame_.promise().Running = caller.promise().Running;
    frame_.promise().Caller = caller;
    return frame_;
  }
  void await_resume() const {
    if (frame_.promise().Error) std::rethrow_exception(frame_.promise().Error);
  }

 private:
  friend class detail::RunningRoutine;
  explicit Routine(Frame frame) : frame_(frame) {}

  Frame frame_;
};

// A started routine, or none. Awaiting it waits until the routine has ended or was stopped.
class RoutineHandle : public Awaitable<RoutineHandle> {
 public:
  RoutineHandle() = default;
  RoutineHandle(std::nullptr_t) {}

  // Runs the first step now. No object hosts this routine: it goes on until it ends or is stopped.
  static RoutineHandle Start(Routine routine);

  // A routine that is running at this moment stops at its next wait.
  void Stop() const;
  bool IsRunning() const;
  // Whether it was ever started.
  explicit operator bool() const { return routine_ != nullptr; }
  bool operator==(const RoutineHandle& other) const { return routine_ == other.routine_; }

  bool await_ready() const { return !IsRunning(); }
  void Suspend(Continuation next) const;

 private:
  friend class Component;
  explicit RoutineHandle(Routine routine);
  void RunFirstStep() const;

  std::shared_ptr<detail::RunningRoutine> routine_;

  DESCRIBED(RoutineHandle)
};

}  // namespace engine
