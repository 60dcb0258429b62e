#include <lauxlib.h>
#include <lualib.h>

#include "Bench.h"
#include "engine/scene/loop/Loop.h"
#include "scripting/behaviours/LuaBehaviour.h"
#include "scripting/lua/LuaEnvironment.h"
#include "support/Sandbox.h"
#include "support/ScriptContent.h"

using namespace engine;
using Ashgrove::Scripts::Lua::LuaBehaviour;
using Ashgrove::Scripts::Lua::LuaEnvironment;

namespace {

constexpr int Count = 1000;
constexpr const char* Busy = "Busy = {frames = 0} function Busy:Update() self.frames = self.frames + 1 end";

Ref<SceneObject> Crowd(const std::string& script) {
  const Ref<SceneObject> crowd = SceneObject::Create("Crowd");
  for (int i = 0; i < Count; ++i) {
    SceneObject::Create("Scripted", crowd->GetTransform())->AddComponent<LuaBehaviour>([&](LuaBehaviour& made) {
      made.SetLuaScript(script);
    });
  }
  return crowd;
}

void Frame() { Loop::Step(Sandbox::FrameTime); }

}  // namespace

BENCH(ScriptedComponents) {
  const Sandbox sandbox;
  AddLuaScripts({{"Busy.lua", Busy}, {"Still.lua", "Still = {}"}});

  // Like the components, each call has a table and a function of its own.
  const std::unique_ptr<lua_State, void (*)(lua_State*)> bare(luaL_newstate(), &lua_close);
  lua_State* L = bare.get();
  std::vector<std::pair<int, int>> calls(Count);
  for (auto& [function, self] : calls) {
    if (luaL_dostring(L, (std::string(Busy) + " return Busy, Busy.Update").c_str()))
      throw std::runtime_error(lua_tostring(L, -1));
    function = luaL_ref(L, LUA_REGISTRYINDEX);
    self = luaL_ref(L, LUA_REGISTRYINDEX);
  }
  const auto callAll = [&] {
    for (const auto& [function, self] : calls) {
      lua_rawgeti(L, LUA_REGISTRYINDEX, function);
      lua_rawgeti(L, LUA_REGISTRYINDEX, self);
      bench::DoNotOptimize(lua_pcall(L, 1, 0, 0));
    }
  };

  // The interpreter's step of garbage collection, once a second, is no component's work and waits for the last figure.
  LuaEnvironment::LastGcTime = std::numeric_limits<float>::infinity();
  const double emptyFrame = bench::Measure({&Frame}, {callAll}).first;
  Crowd("Still.lua");
  bench::Report("Scripts: a frame of 1,000 components without Update", bench::Measure({&Frame}, {callAll}).first,
                "an empty frame", emptyFrame, bench::AtMost(1.5));
  LuaEnvironment::LastGcTime = 0;
  Crowd("Busy.lua");
  bench::Compare("Scripts: a frame of 1,000 components with Update", {&Frame}, "lua_pcall", {callAll},
                 bench::AtMost(2));
}
