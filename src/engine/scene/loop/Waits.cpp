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
  void Add(Wait wait) {
    waits_.push_back(std::move(wait));
    std::ranges::push_heap(waits_, std::greater());
  }

  void TakeDue(double now, std::vector<Continuation>& due) {
    std::vector<Wait> tooYoung;
    while (!waits_.empty() && waits_.front().Due <= now + detail::GameClock::Tolerance) {
      std::ranges::pop_heap(waits_, std::greater());
      if (waits_.back().Frame == gameClock.Frame) {
        tooYoung.push_back(std::move(waits_.back()));
      } else {
        due.push_back(std::move(waits_.back().Next));
      }
      waits_.pop_back();
    }
    for (Wait& wait : tooYoung) Add(std::move(wait));
  }

  size_t Size() const { return waits_.size(); }

 private:
  std::vector<Wait> waits_;
};

struct AllWaits {
  Timeline Frames, GameTime, RealTime;
  std::vector<Continuation> FixedStep, EndOfFrame;
  std::vector<Continuation> Spare;  // empty, and kept for its room
  uint64_t Count = 0;
};
AllWaits& waits = *new AllWaits;

void Add(Timeline& timeline, double now, float duration, Continuation next) {
  timeline.Add({duration > 0 ? now + duration : now, ++waits.Count, gameClock.Frame, std::move(next)});
}

void ResumeAll(const std::vector<Continuation>& due) {
  for (const Continuation& next : due) Guard([&] { next->Resume(); });
}

}  // namespace

void Seconds::Suspend(Continuation next) const { Add(waits.GameTime, gameClock.Now, Duration, std::move(next)); }
void RealSeconds::Suspend(Continuation next) const {
  Add(waits.RealTime, gameClock.RealNow, Duration, std::move(next));
}
void NextFrame::Suspend(Continuation next) const { Add(waits.Frames, 0, 0, std::move(next)); }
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
  std::vector<Continuation> due = std::move(waits.Spare);
  waits.Frames.TakeDue(0, due);
  waits.GameTime.TakeDue(gameClock.Now, due);
  waits.RealTime.TakeDue(gameClock.RealNow, due);
  ResumeAll(due);
  due.clear();
  waits.Spare = std::move(due);
}

void detail::Waits::ResumeFixedStep() { ResumeAll(std::exchange(waits.FixedStep, {})); }
void detail::Waits::ResumeEndOfFrame() { ResumeAll(std::exchange(waits.EndOfFrame, {})); }
void detail::Waits::Clear() { std::exchange(waits, {}); }

}  // namespace engine
