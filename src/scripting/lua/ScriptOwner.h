#pragma once
#include "engine/base/Nullable.h"
#include "engine/lua/LuaValues.h"
#include "engine/scene/loop/Routine.h"

struct GameEvent;
namespace Morrowgate::Lua::LuaFrameWork::Wrap {
class TickTimer;
}

// What a script has added to the world and what ends with it. A LuaBehaviour is one (`self.this`), so is CallLuaSystem
// for "main.lua", and a script makes one with Types.ScriptOwner() for a buff or the like.
//
//   owner:Listen("GameEndEvent", function(event) ... end)
//   owner:Delay(0.5, function() ... end)
//   owner:Keep(keys.OnKeyDown:Add(function(key) ... end))
//   owner:Run(function(wait, waitReal) wait(2) ... end)
//
// An error in any of these functions is logged and ends only that call.
class ScriptOwner {
 public:
  using Timer = engine::Shared<Morrowgate::Lua::LuaFrameWork::Wrap::TickTimer>;

  ScriptOwner();
  ScriptOwner(const ScriptOwner&) = delete;
  ScriptOwner& operator=(const ScriptOwner&) = delete;
  virtual ~ScriptOwner();

  // To the bus events of that class. Throws for a name that is none.
  void Listen(const std::string& className, engine::Callback<const engine::Shared<GameEvent>&> listener);
  // Tick timers, in real time.
  Timer Delay(float seconds, engine::Callback<> action);
  Timer Tick(float duration, float interval, engine::Callback<> action);
  // A coroutine, begun at once. It is given two functions that wait for seconds of game time and of real time (for
  // the next frame without a number), and it may Await tasks.
  engine::RoutineHandle Run(const engine::LuaFunction& routine);
  // A function that calls `function` until the release, for answers that may come too late.
  engine::LuaFunction Own(const engine::LuaFunction& function);

  // To be called, stopped or shut down at the release.
  void Keep(engine::Callback<> undo);
  engine::RoutineHandle Keep(engine::RoutineHandle wait);
  Timer Keep(Timer timer);

  // The owner can be used again afterwards.
  void ReleaseAll();

 private:
  struct Held;
  Held& Holding();

  std::shared_ptr<Held> held_;

  DESCRIBED(ScriptOwner)
};
