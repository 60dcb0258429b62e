#pragma once
// Callbacks in game time, hosted by CoroutineSystem. Each starter first kills `coroutine`, so a caller restarts its
// timer by passing back the handle that it got. A callback that uses an object should be tied to it:
//
//   hiding_ = GameHelper::Wait(2, {this, [this] { Hide(); }}, hiding_);
#include "engine/base/types/Value.h"
#include "engine/scene/loop/Routine.h"

namespace GameHelper {

using LuaTableCallback = engine::Callback<const engine::Value&>;

// Without a positive delay the callback runs inside the call, and there is no handle.
engine::RoutineHandle Wait(float delay, engine::Callback<> callback, engine::RoutineHandle coroutine = nullptr);
// The same, but neither Kill nor the battle's KillAll stops it.
engine::RoutineHandle WaitSingle(float delay, engine::Callback<> callback, engine::RoutineHandle coroutine = nullptr);
// After that many fixed steps.
engine::RoutineHandle WaitFrame(int frame, engine::Callback<> callback, engine::RoutineHandle coroutine = nullptr);
// After three fixed steps, or at the first later one by which the event bus has been drained of all that is queued
// now. For what listeners may still change, such as a hit's damage: in a slow frame three steps pass without a drain.
engine::RoutineHandle WaitForDelivery(engine::Callback<> callback, engine::RoutineHandle coroutine = nullptr);
// Calls back at once, and then every `cellTime` seconds for as long as their sum does not exceed `time`.
engine::RoutineHandle Loop(float time, float cellTime, engine::Callback<> callback,
                           engine::RoutineHandle coroutine = nullptr);

// Without a callback or a `self` these two do nothing at all.
engine::RoutineHandle WaitLua(float delay, LuaTableCallback callback, engine::Value self,
                              engine::RoutineHandle coroutine = nullptr);
engine::RoutineHandle WaitFrameLua(int frame, LuaTableCallback callback, engine::Value self,
                                   engine::RoutineHandle coroutine = nullptr);
// Throws without a function.
engine::RoutineHandle LoopLua(float time, float cellTime, engine::Callback<> function,
                              engine::RoutineHandle coroutine = nullptr);

// The routines themselves, for a caller that is its own host.
engine::Routine IEWait(float delay, engine::Callback<> callback);
engine::Routine IEWaitFrame(int frame, engine::Callback<> callback);
engine::Routine IELoop(float time, float cellTime, engine::Callback<> callback);

// Call back under the one lock that scripts share; with a `count` below 1, without it.
void WaitOne(engine::Callback<> callback);
void WaitCount(int count, engine::Callback<> callback);

}  // namespace GameHelper
