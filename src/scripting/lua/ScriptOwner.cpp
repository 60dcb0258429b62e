/*
 * Gathers what a script adds to the world, so that one release undoes it all. Listeners, timers,
 * routines, wrapped functions and plain undo callbacks all end up in one Held, which is made on
 * first use. Dropping that object is the release: its destructor stops the timers, and its Undos
 * then take back the rest. Script functions used as clean-up go through TakeBack, which skips them
 * while the application quits.
 */
#include "scripting/lua/ScriptOwner.h"

#include "data/helpers/TimeHelper.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Application.h"
#include "framework/core/Holdings.h"
#include "framework/game/time/TickTimer.h"

using namespace engine;

namespace {

// A proxy reaches its action only through the shared table `owned`, so replacing that table
// silences every proxy made so far and lets the actions go. The weak keys let an entry vanish once
// the script has dropped its proxy.
constexpr std::string_view OwnSource = R"(
  local owned = setmetatable({}, {__mode = "k"})
  local function own(action)
    local function proxy(...)
      if owned[proxy] then return owned[proxy](...) end
    end
    owned[proxy] = action
    return proxy
  end
  return own, function() owned = {} end
)";

// The waits look at the clock themselves, since Await also resumes the thread.
constexpr std::string_view RoutineSource = R"(
  local function waiter(clock, frame)
    local due = -math.huge
    return function(seconds)
      -- In a loop it counts from when the last one was due, or each would lose a part of a frame.
      local now = Types.Time[clock]
      due = (due > now - Types.Time[frame] and due or now) + (seconds or 0)
      repeat coroutine.yield() until Types.Time[clock] >= due - 1e-4
    end
  end
  local thread
  local function begin(routine)
    thread = coroutine.create(function() routine(waiter("Now", "Delta"), waiter("RealNow", "RealDelta")) end)
  end
  local function resume()
    if coroutine.status(thread) == "suspended" then
      local fine, problem = coroutine.resume(thread)
      if not fine then error(debug.traceback(thread, tostring(problem)), 0) end
    end
    return coroutine.status(thread) ~= "dead"
  end
  local function close()
    if coroutine.status(thread) == "suspended" then coroutine.close(thread) end
  end
  return begin, resume, close
)";

// While the application ends, what a script would take back goes anyway, and the interpreter may be closing.
void TakeBack(const Callback<>& undo) {
  if (!Application::IsQuitting()) Guard(undo, "in a script's clean-up");
}

// Both functions are taken by value, so the coroutine's frame keeps them for as long as it runs.
// The closer sits in that frame too, and so closes the Lua thread also when the routine is stopped
// halfway.
Routine Drive(LuaFunction resume, LuaFunction close) {
  const struct Closer {
    ~Closer() {
      TakeBack([this] { Close.Call(); });
    }
    const LuaFunction& Close;
  } closer{close};
  while (resume.Call<bool>()) co_await NextFrame();
}

}  // namespace

// Timers stop in the destructor's body, before any member goes. Undos is declared first and is
// therefore destroyed last.
struct ScriptOwner::Held {
  ~Held() {
    for (const Timer& timer : Timers) timer->ShutDownTick();
  }

  Holdings Undos;
  std::vector<Timer> Timers;
  LuaFunction Own;
};

ScriptOwner::ScriptOwner() = default;
ScriptOwner::~ScriptOwner() = default;

ScriptOwner::Held& ScriptOwner::Holding() {
  if (!held_) held_ = std::make_shared<Held>();
  return *held_;
}

// The owner's pointer is already empty when the clean-up runs, so whatever an undo adds to this
// owner lands in a new Held and outlives this release.
void ScriptOwner::ReleaseAll() { std::exchange(held_, nullptr); }

void ScriptOwner::Listen(const std::string& className, EventManager::InternalEventDelegate listener) {
  // The bus's wrapper shares the slot, while the undo holds it only weakly. That is how the undo
  // can tell whether the bus still has this listener.
  const auto slot = std::make_shared<EventManager::InternalEventDelegate>(std::move(listener));
  const int id = EventManager::AddListenerLua(
      className, [slot, className](const Shared<GameEvent>& event) { Guard([&] { (*slot)(event); }, className); });
  // A bus that was cleared meanwhile has dropped the slot, and may have given the id to another listener.
  Holding().Undos.OnRelease([weak = std::weak_ptr(slot), id] {
    const auto present = weak.lock();
    if (!present) return;
    *present = nullptr;
    if (EventManager::Existing()) EventManager::RemoveListenerLua(id);
  });
}

ScriptOwner::Timer ScriptOwner::Delay(float seconds, Callback<> action) {
  return Keep(TimeHelper::TimerUtility().Delay(seconds, std::move(action)));
}

ScriptOwner::Timer ScriptOwner::Tick(float duration, float interval, Callback<> action) {
  return Keep(TimeHelper::TimerUtility().Tick(duration, interval, std::move(action)));
}

// The three parts are begin, resume and close, sharing one thread. A wait due at 12.00 that wakes
// at 12.01 in a frame of 0.016 lies within that frame, so a following wait(1) is due at 13.00, not
// 13.01.
RoutineHandle ScriptOwner::Run(const LuaFunction& routine) {
  const Args parts = Lua::Run(RoutineSource, "Run");
  parts[0].As<LuaFunction>().Call(routine);
  return Keep(RoutineHandle::Start(Drive(parts[1].As<LuaFunction>(), parts[2].As<LuaFunction>())));
}

LuaFunction ScriptOwner::Own(const LuaFunction& function) {
  // The chunk runs once per Held, so all proxies of one owner share a table. After a release the
  // next call starts a new one.
  if (!Holding().Own) {
    const Args parts = Lua::Run(OwnSource, "Own");
    Holding().Own = parts[0].As<LuaFunction>();
    Keep([forget = parts[1].As<LuaFunction>()] { forget.Call(); });
  }
  return Holding().Own.Call<LuaFunction>(function);
}

void ScriptOwner::Keep(Callback<> undo) {
  Holding().Undos.OnRelease([undo = std::move(undo)] { TakeBack(undo); });
}

RoutineHandle ScriptOwner::Keep(RoutineHandle wait) { return Holding().Undos.Keep(std::move(wait)); }

ScriptOwner::Timer ScriptOwner::Keep(Timer timer) {
  std::vector<Timer>& timers = Holding().Timers;
  // Timers that have already been removed are dropped at each addition, which keeps the list from
  // growing with every short delay.
  std::erase_if(timers, [](const Timer& other) { return other->IsFourceRemove; });
  if (timer) timers.push_back(timer);
  return timer;
}

DESCRIBE(ScriptOwner) {
  using O = ScriptOwner;
  type.Methods<&O::Listen, &O::Delay, &O::Tick, &O::Run, &O::Own, &O::ReleaseAll>()
      .Method<Overload<void(Callback<>)>(&O::Keep)>("Keep")
      .Method<Overload<RoutineHandle(RoutineHandle)>(&O::Keep)>("Keep")
      .Method<Overload<Timer(Timer)>(&O::Keep)>("Keep");
}
