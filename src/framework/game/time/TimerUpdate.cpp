#include "framework/game/time/TimerUpdate.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace {

std::optional<DateTime> MomentOf(int64_t stamp) {
  return stamp == TimerUpdate::Unbounded ? std::nullopt : std::optional(DateTime::FromUnixSeconds(stamp));
}

}  // namespace

int TimerUpdate::AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline) {
  return AddDecline(start, end, tickTime, isDecline, Callback<TimeSpan>());
}

int TimerUpdate::AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline, Callback<> tick) {
  return AddDecline(start, end, tickTime, isDecline, [tick](TimeSpan) { tick(); });
}

int TimerUpdate::AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline, Callback<TimeSpan> tick) {
  timers_.Set(curIndex_,
              std::make_shared<TimeStampDecline>(curIndex_, MomentOf(start), MomentOf(end), tickTime, isDecline, tick));
  return curIndex_++;
}

int TimerUpdate::AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline, LuaTick tick, Value self,
                            LuaEnd ended) {
  const int index = AddDecline(start, end, tickTime, isDecline, [tick, self](TimeSpan span) { tick(self, span); });
  timers_.At(index)->Ended = [ended, self] { ended(self); };
  return index;
}

void TimerUpdate::OnFixedStep() {
  if (timers_.empty()) return;
  const DateTime now = DateTime::UtcNow();
  // Callbacks add and remove timers.
  for (const std::shared_ptr<TimeStampDecline>& timer : timers_.Values()) {
    if (timers_.Contains(timer->Index)) Advance(*timer, now);
  }
}

void TimerUpdate::Advance(TimeStampDecline& timer, DateTime now) {
  if (timer.StartTime && now < *timer.StartTime) {
    Log::Info("【TimerDeline】Error: TimeStampDecline {0},还未到开启时间", timer.Index);
  } else if (timer.EndTime && now >= *timer.EndTime) {
    Log::Info("【TimerDeline】Error: TimeStampDecline {0},超出截止时间", timer.Index);
    timer.Fire(now);
    Guard(timer.Ended, "at the end of a timer");
    timers_.Remove(timer.Index);
  } else if ((timer.TickCount += Time::FixedStep) >= static_cast<float>(timer.TickTime)) {
    timer.Fire(now);
    timer.TickCount = 0;
  }
}

void TimerUpdate::TimeStampDecline::Fire(DateTime now) const {
  const DateTime end = EndTime.value_or(now), reached = std::min(now, end);
  Guard([&] { Tick(abs(IsDecline ? end - reached : reached - StartTime.value_or(now))); }, "in a timer's tick");
}

DESCRIBE(TimerUpdate) {
  type.Methods<&TimerUpdate::RemoveDecline, Overload<int(int64_t, int64_t, int, bool)>(&TimerUpdate::AddDecline),
               Overload<int(int64_t, int64_t, int, bool, Callback<>)>(&TimerUpdate::AddDecline),
               Overload<int(int64_t, int64_t, int, bool, Callback<TimeSpan>)>(&TimerUpdate::AddDecline),
               Overload<int(int64_t, int64_t, int, bool, LuaTick, Value, LuaEnd)>(&TimerUpdate::AddDecline)>()
      .Defaults({nullptr});
}

DESCRIBE_NAMESPACE(GameHelper) { type.Properties<&GameHelper::TimerUpdateIns>(); }
