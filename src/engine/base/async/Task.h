#pragma once
#include <exception>
#include <functional>
#include <optional>
#include <stdexcept>
#include <variant>
#include <vector>

#include "engine/base/async/Coroutine.h"

namespace engine {

template <class T = void>
class Task;
template <class T = void>
class TaskSource;

namespace detail {

// A task's outcome, and while it is a running coroutine, its frame.
class TaskCore : public Resumable, public std::enable_shared_from_this<TaskCore> {
 public:
  ~TaskCore() override;
  void Resume() override;

  void Begin(std::coroutine_handle<> frame);
  void LeaveFrame();
  // Wakes those who wait.
  void Finish();
  void Then(std::function<void()> next);
  void ThrowIfFailed();
  // Destroys the frames of all unfinished tasks.
  static void AbandonAll();

  std::exception_ptr Error;
  bool Done = false;
  bool ErrorWasSeen = false;

 private:
  std::coroutine_handle<> frame_;
  size_t runningIndex_ = 0;
  std::vector<std::function<void()>> waiting_;
};

template <class T>
struct TaskState : TaskCore {
  std::optional<std::conditional_t<std::is_void_v<T>, std::monostate, T>> Result;
};

template <class T>
struct TaskPromiseBase : OwnerPin {
  using OwnerPin::OwnerPin;

  struct Finisher {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> self) noexcept {
      const std::shared_ptr<TaskCore> state = std::move(self.promise().State);
      state->LeaveFrame();
      self.destroy();
      state->Finish();
    }
    void await_resume() noexcept {}
  };

  std::suspend_never initial_suspend() noexcept { return {}; }
  Finisher final_suspend() noexcept { return {}; }
  void unhandled_exception() { State->Error = std::current_exception(); }
  Continuation ContinueAt(std::coroutine_handle<>) { return State; }

  std::shared_ptr<TaskState<T>> State = std::make_shared<TaskState<T>>();
};

template <class T>
struct TaskPromise : TaskPromiseBase<T> {
  using TaskPromiseBase<T>::TaskPromiseBase;
  Task<T> get_return_object();
  void return_value(T value) { this->State->Result.emplace(std::move(value)); }
};

template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
  using TaskPromiseBase<void>::TaskPromiseBase;
  Task<void> get_return_object();
  void return_void() {}
};

}  // namespace detail

// Asynchronous work of the main thread. It starts at once and goes on whether or not anybody keeps it. Copies share
// the outcome, and any number of them may be awaited. An exception that nobody awaits is logged.
//
// Take a coroutine's parameters by value, name what you pass to an awaited call first, and never make a capturing
// lambda a coroutine.
template <class T>
class [[nodiscard]] Task {
 public:
  using promise_type = detail::TaskPromise<T>;

  // No work: not valid, never done.
  Task() = default;
  explicit Task(std::shared_ptr<detail::TaskState<T>> state) : state_(std::move(state)) {}

  bool IsValid() const { return state_ != nullptr; }
  bool IsDone() const { return state_ && state_->Done; }
  bool HasFailed() const { return IsDone() && state_->Error; }
  // Of a task that is done; throws what it threw. A result that cannot be copied can be taken once.
  T Result() const {
    State().ThrowIfFailed();
    if constexpr (std::is_copy_constructible_v<T>) {
      return *state_->Result;
    } else if constexpr (!std::is_void_v<T>) {
      return std::move(*state_->Result);
    }
  }
  // Says that nobody will wait for it.
  void Detach() const {}
  // Calls `next` when the task is done: at once when it is already.
  void Then(std::function<void()> next) const { State().Then(std::move(next)); }
  void ThenUntyped(std::function<void(const void* result, std::exception_ptr error)> next) const {
    Then([state = state_.get(), next = std::move(next)] {
      state->ErrorWasSeen = true;
      next(state->Result ? &*state->Result : nullptr, state->Error);
    });
  }

  bool await_ready() const { return State().Done; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> waiting) const {
    Then([next = waiting.promise().ContinueAt(waiting)] { next->Resume(); });
  }
  T await_resume() const { return Result(); }

 private:
  detail::TaskState<T>& State() const {
    return state_ ? *state_ : throw std::logic_error("the task was never started");
  }

  std::shared_ptr<detail::TaskState<T>> state_;
};

template <class T>
Task<T> detail::TaskPromise<T>::get_return_object() {
  this->State->Begin(std::coroutine_handle<TaskPromise>::from_promise(*this));
  return Task<T>(this->State);
}

inline Task<void> detail::TaskPromise<void>::get_return_object() {
  State->Begin(std::coroutine_handle<TaskPromise>::from_promise(*this));
  return Task<void>(State);
}

// A task that is finished by hand, on the main thread. The first outcome counts; those who wait go on inside the call.
template <class T>
class TaskSource {
 public:
  Task<T> GetTask() const { return Task<T>(state_); }
  bool IsDone() const { return state_->Done; }

  template <class... Made>
  void SetResult(Made&&... result) const {
    if (IsDone()) return;
    state_->Result.emplace(std::forward<Made>(result)...);
    state_->Finish();
  }
  void SetError(std::exception_ptr error) const {
    if (IsDone()) return;
    state_->Error = std::move(error);
    state_->Finish();
  }

 private:
  std::shared_ptr<detail::TaskState<T>> state_ = std::make_shared<detail::TaskState<T>>();
};

// Done when all are; fails with the first of their errors.
Task<> WhenAll(std::vector<Task<>> tasks);

}  // namespace engine
