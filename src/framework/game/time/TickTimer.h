#pragma once
#include <map>

#include "engine/base/Callback.h"
#include "engine/base/Nullable.h"
#include "engine/scene/loop/Routine.h"

namespace Morrowgate::Lua::LuaFrameWork::Wrap {

// Counts the loop's real time in steps of 100 ms, also while the game is paused. It calls one function at once and
// then at an interval, and another once after a delay. An exception in either is logged and ends only that call.
class TickTimer : public std::enable_shared_from_this<TickTimer> {
 public:
  using ShutDownAction = engine::Callback<engine::Shared<TickTimer>>;

  int64_t Index = 0;
  bool TimeScaleFlag = false;  // stand still while the game's time scale is 0
  ShutDownAction Action_ShutDown;
  engine::Callback<> OnDelayAction;
  engine::Callback<> OnTickActon;
  int TickActionCount = 0;
  bool IsFourceRemove = false;
  float Duration = 0;    // seconds
  float RemainTime = 0;  // milliseconds, like TimeCount and Delay
  bool IsPermanent = false;
  float TimeCount = 0;
  float Delay = 0;
  bool IsNeedShutAfterDelay = true;
  float TickTime = 1;  // seconds

  // To be held by a Shared.
  TickTimer(int64_t index, ShutDownAction shutDown) : Index(index), Action_ShutDown(std::move(shutDown)) {}

  // In seconds; a duration of 0 or less never runs out. The first step runs inside this call.
  void StartTickTimer(float duration, float tickTime, engine::Callback<> tickAction, float delay,
                      bool isNeedShutAfterDelay, engine::Callback<> delayAction);
  void SetTimeScale(bool isTimeScaleLimit) { TimeScaleFlag = isTimeScaleLimit; }
  // Also lets go of the two functions.
  void ShutDownTick();

  void StartRunTick();
  void OnTickRun();

 private:
  static engine::Routine Run(engine::Shared<TickTimer> timer);
  void Count();

  engine::RoutineHandle steps_;

  DESCRIBED(TickTimer)
};

// Makes, numbers and keeps the running timers. The shared one is GameHelper::TimeHelper.TimerUtility().
class TimerUtilities {
 public:
  using Timer = engine::Shared<TickTimer>;

  int64_t TickIndexr = 1;
  std::map<int64_t, Timer> MapTickTimer;

  TimerUtilities() = default;
  TimerUtilities(const TimerUtilities&) = delete;
  ~TimerUtilities();

  // From now on all timers stop when the application quits.
  void Init();
  void Dispose() { StopAllTickTimer(); }

  // Each gives none, with a warning, when the next number is taken.
  Timer AddTickTimer();
  Timer Delay(float delay, engine::Callback<> delayAction);
  Timer Tick(float duration, float tickTime, engine::Callback<> tickAction);
  Timer TickDelay(float duration, float tickTime, engine::Callback<> tickAction, float delay, bool isNeedShutAfterDelay,
                  engine::Callback<> delayAction);

  void RemoveTickTimer(Timer timer);
  void StopAllTickTimer();

  DESCRIBED(TimerUtilities)
};

}  // namespace Morrowgate::Lua::LuaFrameWork::Wrap
