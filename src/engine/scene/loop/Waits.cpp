#include "engine/scene/loop/Waits.h"

#include <algorithm>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/loop/Loop.h"
#include "engine/scene/loop/Time.h"

namespace engine {
namespace {

using detail::gameClock;

struct Wait {
  double Due;
  uint64_t Number;
  int Frame;  // in which it began, and in which it cannot end
  Continuation Next;

  bool operator>(const Wait& other) const { return std::pair(Due, Number) > std::pair(other.Due, other.Number); }
};

// A heap, so that waits that are not due cost nothing.
class Timeline {
 public:
  // A loop that counted each wait from the frame in which the last one ended would lose a part of a frame each time.
  // What a stall has lost is not made up for: `passed` is this frame's time, and the most that is carried over.
  void Add(double now, float passed, float duration, Continuation next) {
    if (ending_ && ending_->Next == next) now = std::max(ending_->Due, now - passed);
    Add({duration > 0 ? now + duration : now, ++count_, gameClock.Frame, std::move(next)});
  }

  void ResumeDue(double now) {
    std::vector<Wait> due = std::move(spare_);
    TakeDue(now, due);
    for (const Wait& wait : due) {
      ending_ = &wait;
      Guard([&] { wait.Next->Resume(); });
    }
    ending_ = nullptr;
    due.clear();
    spare_ = std::move(due);
  }

  size_t Size() const { return waits_.size(); }

 private:
  void Add(Wait wait) {
    waits_.push_back(std::move(wait));
    std::ranges::push_heap(waits_, std::greater());
  }

  void TakeDue(double now, std::vector<Wait>& due) {
    std::vector<Wait> tooYoung;
    while (!waits_.empty() && waits_.front().Due <= now + detail::GameClock::Tolerance) {
      std::ranges::pop_heap(waits_, std::greater());
      (waits_.back().Frame == gameClock.Frame ? tooYoung : due).push_back(std::move(waits_.back()));
      waits_.pop_back();
    }
    for (Wait& wait : tooYoung) Add(std::move(wait));
  }

  std::vector<Wait> waits_;
  std::vector<Wait> spare_;       // empty, and kept for its room
  const Wait* ending_ = nullptr;  // the one whose routine is going on at this moment
  uint64_t count_ = 0;
};

struct AllWaits {
  Timeline Frames, GameTime, RealTime;
  std::vector<Continuation> FixedStep, EndOfFrame;
};
AllWaits& waits = *new AllWaits;

void ResumeAll(const std::vector<Continuation>& due) {
  for (const Continuation& next : due) Guard([&] { next->Resume(); });
}

}  // namespace

void Seconds::Suspend(Continuation next) const {
  waits.GameTime.Add(gameClock.Now, gameClock.Delta, Duration, std::move(next));
}
void RealSeconds::Suspend(Continuation next) const {
  waits.RealTime.Add(gameClock.RealNow, gameClock.RealDelta, Duration, std::move(next));
}
void NextFrame::Suspend(Continuation next) const { waits.Frames.Add(0, 0, 0, std::move(next)); }
void EndOfFrame::Suspend(Continuation next) const { waits.EndOfFrame.push_back(std::move(next)); }
void NextFixedStep::Suspend(Continuation next) const { waits.FixedStep.push_back(std::move(next)); }

// The state lives in the waiting coroutine, so the polling ends when that is stopped.
class Until::Poll : public Resumable, public std::enable_shared_from_this<Poll> {
 public:
  Poll(std::weak_ptr<State> state, Continuation next) : state_(std::move(state)), next_(std::move(next)) {}

  void Resume() override {
    const std::shared_ptr<State> state = state_.lock();
    if (!state) return;
    try {
      if (!state->Condition()) return NextFrame().Suspend(shared_from_this());
    } catch (...) {
      state->Error = std::current_exception();
    }
    next_->Resume();
  }

 private:
  std::weak_ptr<State> state_;
  Continuation next_;
};

Until::Until(std::function<bool()> condition) : state_(std::make_shared<State>(std::move(condition))) {}

void Until::Suspend(Continuation next) const { NextFrame().Suspend(std::make_shared<Poll>(state_, std::move(next))); }

void Until::await_resume() const {
  if (state_->Error) std::rethrow_exception(state_->Error);
}

size_t Loop::WaitCount() {
  return waits.Frames.Size() + waits.GameTime.Size() + waits.RealTime.Size() + waits.FixedStep.size() +
         waits.EndOfFrame.size();
}

void detail::Waits::ResumeDue() {
  waits.Frames.ResumeDue(0);
  waits.GameTime.ResumeDue(gameClock.Now);
  waits.RealTime.ResumeDue(gameClock.RealNow);
}

void detail::Waits::ResumeFixedStep() { ResumeAll(std::exchange(waits.FixedStep, {})); }
void detail::Waits::ResumeEndOfFrame() { ResumeAll(std::exchange(waits.EndOfFrame, {})); }
void detail::Waits::Clear() { std::exchange(waits, {}); }

}  // namespace engine
