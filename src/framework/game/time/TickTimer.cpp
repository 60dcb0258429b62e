/*
 * Runs timers that count in fixed steps and call back at an interval, after a delay, or both.
 * TimerUtilities numbers a timer, keeps it in its map and starts it; the timer's own routine then
 * calls OnTickRun for each step. Whichever way a timer ends, ShutDownTick drops its callbacks and
 * tells the registry through Action_ShutDown, which takes it off the map.
 */
#include "framework/game/time/TickTimer.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Time.h"

using namespace engine;

namespace Morrowgate::Lua::LuaFrameWork::Wrap {

constexpr float StepMilliseconds = 100;

void TickTimer::StartTickTimer(float duration, float tickTime, Callback<> tickAction, float delay,
                               bool isNeedShutAfterDelay, Callback<> delayAction) {
  OnTickActon = std::move(tickAction);
  OnDelayAction = std::move(delayAction);
  TickActionCount = 0;
  IsFourceRemove = false;
  TimeCount = 0;
  IsPermanent = duration <= 0;
  Duration = duration;
  RemainTime = duration * 1000;
  Delay = delay * 1000;
  TickTime = tickTime;
  IsNeedShutAfterDelay = isNeedShutAfterDelay;
  StartRunTick();
}

void TickTimer::StartRunTick() {
  // Ends an earlier run, so that a restart does not leave two loops counting on one timer.
  steps_.Stop();
  steps_ = RoutineHandle::Start(Run(shared_from_this()));
}

// Holding the timer by a Shared keeps it alive while the routine runs, even if no one else does.
Routine TickTimer::Run(Shared<TickTimer> timer) {
  while (!timer->IsFourceRemove) {
    timer->OnTickRun();
    co_await RealSeconds(StepMilliseconds / 1000);
  }
  timer->ShutDownTick();
}

void TickTimer::OnTickRun() {
  if (TimeScaleFlag && Time::Scale() == 0) return;
  Count();
  // The limit is the interval times the calls made so far. With an interval of 1 second the first
  // call comes at 100 ms, as 100 is above 0, and the second at 1100, the first step above 1000.
  if (TimeCount > TickTime * 1000 * static_cast<float>(TickActionCount)) {
    ++TickActionCount;
    Guard(OnTickActon, "in a tick timer");
  }
  if (OnDelayAction && TimeCount > Delay) {
    // The function is taken out before it is called, so it runs only once. A delay of 0.5 seconds
    // fires at 600 ms, the first step above 500.
    Guard(std::exchange(OnDelayAction, nullptr), "in a tick timer");
    if (IsNeedShutAfterDelay) ShutDownTick();
  }
}

void TickTimer::Count() {
  TimeCount += StepMilliseconds;
  if (IsPermanent) return;
  // Tested before the subtraction: a duration of 1 second reaches 0 in step 10 and is found used
  // up in step 11. That step still makes its calls, and the loop ends after the next wait.
  if (RemainTime <= 0) IsFourceRemove = true;
  RemainTime -= StepMilliseconds;
}

void TickTimer::ShutDownTick() {
  // Keeps the timer alive to the end of this method, as the registry may let go of it below.
  const Shared<TickTimer> self = shared_from_this();
  // During the first step steps_ does not hold this run yet, so it is the flag that ends the loop.
  IsFourceRemove = IsPermanent = true;
  OnTickActon = OnDelayAction = nullptr;
  steps_.Stop();
  Guard([&] { Action_ShutDown(self); }, "in a tick timer");
}

TimerUtilities::~TimerUtilities() {
  // The event must not keep a handler that points to a destroyed registry.
  Application::Quitting().Remove(On<&TimerUtilities::StopAllTickTimer>(this));
  StopAllTickTimer();
}

void TimerUtilities::Init() {
  // Old timers go first, because the numbers start again at 1 and would clash with those still in
  // the map.
  StopAllTickTimer();
  TickIndexr = 1;
  Application::Quitting().Add(On<&TimerUtilities::StopAllTickTimer>(this));
}

TimerUtilities::Timer TimerUtilities::AddTickTimer() {
  const Timer timer = std::make_shared<TickTimer>(TickIndexr++, On<&TimerUtilities::RemoveTickTimer>(this));
  if (MapTickTimer.emplace(timer->Index, timer).second) return timer;
  Log::Warning("[TimerUtilities] Error: Fail to Add a Timer to Map!");
  return nullptr;
}

TimerUtilities::Timer TimerUtilities::Delay(float delay, Callback<> delayAction) {
  // A duration of 0 keeps the timer going until the delay is over, and then it shuts itself down.
  return TickDelay(0, 1, nullptr, delay, true, std::move(delayAction));
}

TimerUtilities::Timer TimerUtilities::Tick(float duration, float tickTime, Callback<> tickAction) {
  // The shut-down flag has no effect here, since it is read only after a delay function has run.
  return TickDelay(duration, tickTime, std::move(tickAction), 0, true, nullptr);
}

TimerUtilities::Timer TimerUtilities::TickDelay(float duration, float tickTime, Callback<> tickAction, float delay,
                                                bool isNeedShutAfterDelay, Callback<> delayAction) {
  const Timer timer = AddTickTimer();
  if (timer) {
    timer->StartTickTimer(duration, tickTime, std::move(tickAction), delay, isNeedShutAfterDelay,
                          std::move(delayAction));
  }
  return timer;
}

void TimerUtilities::RemoveTickTimer(Timer timer) {
  // The number alone is not enough: the map may hold another timer under it, which must stay.
  if (!timer || !MapTickTimer.contains(timer->Index) || MapTickTimer[timer->Index] != timer) return;
  MapTickTimer.erase(timer->Index);
  // The timer may outlive this registry.
  timer->Action_ShutDown = nullptr;
}

void TimerUtilities::StopAllTickTimer() {
  // Walks a copy, because each shutdown erases its timer from the real map.
  for (const auto& [index, timer] : std::map(MapTickTimer)) timer->ShutDownTick();
  MapTickTimer.clear();
}

DESCRIBE(TickTimer) {
  using T = TickTimer;
  type.Constructor<int64_t, ShutDownAction>()
      .State<&T::TimeScaleFlag, &T::OnDelayAction, &T::OnTickActon, &T::TickActionCount, &T::IsFourceRemove,
             &T::Duration, &T::RemainTime, &T::IsPermanent, &T::TimeCount, &T::Delay, &T::IsNeedShutAfterDelay,
             &T::TickTime, &T::Index>()
      .Methods<&T::StartTickTimer, &T::SetTimeScale, &T::ShutDownTick, &T::StartRunTick, &T::OnTickRun>();
}

DESCRIBE(TimerUtilities) {
  using T = TimerUtilities;
  type.State<&T::TickIndexr, &T::MapTickTimer>()
      .Methods<&T::Init, &T::Dispose, &T::AddTickTimer, &T::Delay, &T::Tick, &T::TickDelay, &T::RemoveTickTimer,
               &T::StopAllTickTimer>()
      .Method<&T::TickDelay>("TickDelayStatic");
}

}  // namespace Morrowgate::Lua::LuaFrameWork::Wrap
