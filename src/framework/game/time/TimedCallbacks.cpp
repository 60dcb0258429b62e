#include "framework/game/time/TimedCallbacks.h"

#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/game/time/CoroutineSystem.h"

using namespace engine;

namespace GameHelper {
namespace {

constexpr int DeliverySteps = 3;

std::recursive_mutex scriptMutex;

// The host is gone only while the application quits, when nothing later will happen anyway.
RoutineHandle StartTracked(Routine routine, RoutineHandle replaced) {
  const Ref<CoroutineSystem> host = CoroutineSystem::Instance();
  return host ? host->Creat(std::move(routine), replaced) : nullptr;
}

RoutineHandle CallNow(const Callback<>& callback, RoutineHandle replaced) {
  if (const Ref<CoroutineSystem> host = CoroutineSystem::Existing()) host->Kill(replaced);
  callback();
  return nullptr;
}

Routine AfterDelivery(EventManager::Mark mark, Callback<> callback) {
  for (int steps = 0; steps < DeliverySteps || !EventManager::HasPassed(mark); ++steps) co_await NextFixedStep();
  callback();
}

// The starter as scripts call it: where it started nothing, they get nil.
template <auto Starter>
struct Scripted;
template <class... Parameters, RoutineHandle (*Starter)(Parameters...)>
struct Scripted<Starter> {
  static std::optional<RoutineHandle> Start(Parameters... arguments) {
    const RoutineHandle handle = Starter(arguments...);
    return handle ? std::optional(handle) : std::nullopt;
  }
};

}  // namespace

RoutineHandle Wait(float delay, Callback<> callback, RoutineHandle coroutine) {
  if (delay <= 0) return CallNow(callback, coroutine);
  return StartTracked(IEWait(delay, std::move(callback)), coroutine);
}

RoutineHandle WaitSingle(float delay, Callback<> callback, RoutineHandle coroutine) {
  if (delay <= 0) return CallNow(callback, coroutine);
  const Ref<CoroutineSystem> host = CoroutineSystem::Instance();
  return host ? host->SingleCreat(IEWait(delay, std::move(callback)), coroutine) : nullptr;
}

RoutineHandle WaitFrame(int frame, Callback<> callback, RoutineHandle coroutine) {
  return StartTracked(IEWaitFrame(frame, std::move(callback)), coroutine);
}

RoutineHandle WaitForDelivery(Callback<> callback, RoutineHandle coroutine) {
  return StartTracked(AfterDelivery(EventManager::MarkNow(), std::move(callback)), coroutine);
}

RoutineHandle Loop(float time, float cellTime, Callback<> callback, RoutineHandle coroutine) {
  return StartTracked(IELoop(time, cellTime, std::move(callback)), coroutine);
}

RoutineHandle WaitLua(float delay, LuaTableCallback callback, Value self, RoutineHandle coroutine) {
  if (!callback || self.IsNone()) return nullptr;
  return Wait(delay, std::bind_front(callback, self), coroutine);
}

RoutineHandle WaitFrameLua(int frame, LuaTableCallback callback, Value self, RoutineHandle coroutine) {
  if (!callback || self.IsNone()) return nullptr;
  return WaitFrame(frame, std::bind_front(callback, self), coroutine);
}

RoutineHandle LoopLua(float time, float cellTime, Callback<> function, RoutineHandle coroutine) {
  if (!function) throw std::invalid_argument("LoopLua needs a function");
  return Loop(time, cellTime, std::move(function), coroutine);
}

Routine IEWait(float delay, Callback<> callback) {
  co_await Seconds(delay);
  callback();
}

Routine IEWaitFrame(int frame, Callback<> callback) {
  for (int steps = 0; steps < frame; ++steps) co_await NextFixedStep();
  callback();
}

Routine IELoop(float time, float cellTime, Callback<> callback) {
  float timer = 0;
  do {
    callback();
    co_await Seconds(cellTime);
    timer += cellTime;
  } while (timer <= time);
}

void WaitOne(Callback<> callback) {
  const std::lock_guard lock(scriptMutex);
  callback();
}

void WaitCount(int count, Callback<> callback) { count > 0 ? WaitOne(callback) : callback(); }

DESCRIBE_NAMESPACE(GameHelper) {
  const RoutineHandle none;
  type.Method<&Scripted<&Wait>::Start>("Wait").Defaults({none});
  type.Method<&Scripted<&WaitSingle>::Start>("WaitSingle").Defaults({none});
  type.Methods<&WaitFrame>().Defaults({none});
  type.Methods<&WaitForDelivery>().Defaults({none});
  type.Methods<&Loop>().Defaults({none});
  type.Method<&Scripted<&WaitLua>::Start>("WaitLua").Defaults({none});
  type.Method<&Scripted<&WaitFrameLua>::Start>("WaitFrameLua").Defaults({none});
  type.Methods<&LoopLua>().Defaults({none});
  type.Methods<&WaitOne, &WaitCount>();
}

}  // namespace GameHelper
