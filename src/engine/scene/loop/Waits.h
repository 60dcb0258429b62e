#pragma once
// What a Routine or a Task can wait for: co_await Seconds(2).
#include <functional>

#include "engine/base/async/Coroutine.h"

namespace engine {

// The first later frame in which at least that much game time has passed; in a loop, since the last such wait was due.
struct Seconds : Awaitable<Seconds> {
  explicit Seconds(float duration) : Duration(duration) {}
  void Suspend(Continuation next) const;
  float Duration;
};

// The same, whatever the time scale is.
struct RealSeconds : Awaitable<RealSeconds> {
  explicit RealSeconds(float duration) : Duration(duration) {}
  void Suspend(Continuation next) const;
  float Duration;
};

struct NextFrame : Awaitable<NextFrame> {
  void Suspend(Continuation next) const;
};

// After drawing.
struct EndOfFrame : Awaitable<EndOfFrame> {
  void Suspend(Continuation next) const;
};

// The end of a fixed step, after its contacts.
struct NextFixedStep : Awaitable<NextFixedStep> {
  void Suspend(Continuation next) const;
};

// Tests the condition at once and then once a frame. An exception in it is thrown at the co_await.
class Until : public Awaitable<Until> {
 public:
  explicit Until(std::function<bool()> condition);
  bool await_ready() const { return state_->Condition(); }
  void Suspend(Continuation next) const;
  void await_resume() const;

 private:
  struct State {
    std::function<bool()> Condition;
    std::exception_ptr Error;
  };
  class Poll;

  std::shared_ptr<State> state_;
};

// The loop's side.
namespace detail::Waits {
void ResumeDue();
void ResumeFixedStep();
void ResumeEndOfFrame();
void Clear();
}  // namespace detail::Waits

}  // namespace engine
