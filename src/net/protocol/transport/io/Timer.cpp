#include "net/protocol/transport/io/Timer.h"

#include <future>
#include <map>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/base/async/Threads.h"
#include "engine/scene/Application.h"
#include "net/protocol/transport/io/IoThread.h"

using std::chrono::nanoseconds;

namespace Quillet {
namespace {

// The schedule does not own a plan: its function is destroyed on the thread that owns the timer.
struct Appointment {
  Timer::Plan* Plan;
  std::weak_ptr<Timer::Plan> Handle;
};
using Appointments = std::multimap<nanoseconds, Appointment>;

}  // namespace

struct Timer::Plan {
  std::function<void()> Fire;
  Milliseconds Period;
  CallOn Thread;
  std::optional<Appointments::iterator> Place;  // under the schedule's lock
};

namespace {

nanoseconds SteadyNow() { return std::chrono::steady_clock::now().time_since_epoch(); }

class Schedule {
 public:
  // Never destroyed: a timer may outlive the engine.
  static Schedule& Get() {
    static Schedule& schedule = *new Schedule;
    return schedule;
  }

  nanoseconds Now() {
    const std::lock_guard lock(mutex_);
    return NowLocked();
  }

  void Hold(bool hold) {
    const std::lock_guard lock(mutex_);
    const nanoseconds now = NowLocked();
    held_ = hold;
    offset_ = hold ? now : now - SteadyNow();
    alarm_ = nanoseconds::max();
  }

  void Advance(nanoseconds span) {
    const std::lock_guard lock(mutex_);
    offset_ += span;
  }

  void Add(const std::shared_ptr<Timer::Plan>& plan, nanoseconds delay) {
    const std::lock_guard lock(mutex_);
    const nanoseconds due = NowLocked() + delay;
    if (due < alarm_) {
      IoThread::Post(&Ring);
      alarm_ = due;
    }
    plan->Place = appointments_.emplace(due, Appointment{plan.get(), plan});
  }

  // The alarm stays as it is; ringing early does no harm.
  void Remove(Timer::Plan& plan) {
    const std::lock_guard lock(mutex_);
    if (plan.Place) appointments_.erase(*std::exchange(plan.Place, std::nullopt));
  }

  static void Ring() {
    while (Get().FireNext()) {
    }
  }

 private:
  nanoseconds NowLocked() const { return held_ ? offset_ : SteadyNow() + offset_; }

  // When nothing is due, sets the alarm and gives false.
  bool FireNext() {
    std::unique_lock lock(mutex_);
    const nanoseconds now = NowLocked();
    if (appointments_.empty() || appointments_.begin()->first > now) {
      // A timer that was stopped before its alarm was set keeps that alarm, so that the next one needs none.
      if (alarm_ <= now) alarm_ = nanoseconds::max();
      if (!appointments_.empty()) alarm_ = std::min(alarm_, appointments_.begin()->first);
      if (alarm_ != nanoseconds::max() && !held_) IoThread::SetAlarm(alarm_ - now, &Ring);
      return false;
    }

    const Appointment due = appointments_.extract(appointments_.begin()).mapped();
    due.Plan->Place.reset();
    if (due.Plan->Period > Milliseconds::zero()) due.Plan->Place = appointments_.emplace(now + due.Plan->Period, due);
    const Timer::CallOn thread = due.Plan->Thread;
    lock.unlock();

    const auto fire = [handle = due.Handle] {
      if (const auto plan = handle.lock()) plan->Fire();
    };
    if (thread == Timer::CallOn::MainThread) {
      engine::MainThread::Post(fire);
    } else {
      engine::Guard(fire, "in a timer");
    }
    return true;
  }

  std::mutex mutex_;
  Appointments appointments_;
  nanoseconds alarm_ = nanoseconds::max();
  nanoseconds offset_{};  // from the machine's clock; while the clock is held, the time itself
  bool held_ = false;
};

}  // namespace

nanoseconds NetClock::Now() { return Schedule::Get().Now(); }
void NetClock::Hold() { Schedule::Get().Hold(true); }

void NetClock::Advance(Milliseconds span) {
  const auto done = std::make_shared<std::promise<void>>();
  IoThread::Post([span, done] {
    Schedule::Get().Advance(span);
    Schedule::Ring();
    done->set_value();
  });
  done->get_future().wait();
}

void Timer::Start(Milliseconds delay, std::function<void()> fire, Milliseconds period) {
  Stop();
  plan_ = std::make_shared<Plan>(Plan{std::move(fire), period, thread_});
  Schedule::Get().Add(plan_, delay);
}

void Timer::Stop() {
  if (const std::shared_ptr<Plan> plan = std::move(plan_)) Schedule::Get().Remove(*plan);
}

AT_STAGE(ReleaseNetClock, engine::Stage::EngineShutdown, 1) { Schedule::Get().Hold(false); }

}  // namespace Quillet
