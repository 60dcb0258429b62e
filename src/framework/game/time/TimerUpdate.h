#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/system/DateTime.h"
#include "framework/core/MonoSingleton.h"

// Countdowns and elapsed times between two moments of the wall clock. They tick in fixed steps, so a paused game shows
// no ticks, but they begin and end by the clock.
class TimerUpdate : public MonoSingleton<TimerUpdate> {
 public:
  using LuaTick = engine::Callback<const engine::Value&, engine::TimeSpan>;
  using LuaEnd = engine::Callback<const engine::Value&>;

  static constexpr int64_t Unbounded = -1;

  // `start` and `end` are Unix seconds or Unbounded. A tick comes every `tickTime` seconds and once more at the end; it
  // reports the time left when `isDecline`, else the time elapsed. Gives the timer's key, which is never used again.
  int AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline);
  int AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline, engine::Callback<> tick);
  int AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline, engine::Callback<engine::TimeSpan> tick);
  int AddDecline(int64_t start, int64_t end, int tickTime, bool isDecline, LuaTick tick, engine::Value self,
                 LuaEnd ended = nullptr);
  // False when no timer has that key.
  bool RemoveDecline(int index) { return timers_.Remove(index); }

 protected:
  void OnFixedStep() override;

 private:
  struct TimeStampDecline {
    int Index;
    std::optional<engine::DateTime> StartTime, EndTime;  // universal
    int TickTime;
    bool IsDecline;
    engine::Callback<engine::TimeSpan> Tick;
    engine::Callback<> Ended;
    float TickCount = 0;

    void Fire(engine::DateTime now) const;
  };

  void Advance(TimeStampDecline& timer, engine::DateTime now);

  int curIndex_ = 0;
  engine::Dictionary<int, std::shared_ptr<TimeStampDecline>> timers_;

  DESCRIBED(TimerUpdate)
};

namespace GameHelper {
inline engine::Ref<TimerUpdate> TimerUpdateIns() { return TimerUpdate::Instance(); }
}  // namespace GameHelper
