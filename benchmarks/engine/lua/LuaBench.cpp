/*
 * Times calls across the border between Lua and C++ in both directions, against the plain Lua C
 * API. The same script runs in two separate states, and both call the same Gauge object, so only
 * the binding differs.
 */
#include <lauxlib.h>
#include <lualib.h>

#include "Bench.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "support/Sandbox.h"

using namespace engine;

namespace {

struct Gauge : Component {
  float Level = 0;
  float Show(float value, float most) { return Level = value / most; }
  DESCRIBED(Gauge)
};
DESCRIBE(Gauge) { type.Inherits<Component>().Methods<&Gauge::Show>(); }

// ShowOften takes the global into a local first, which keeps a global lookup out of each of its
// 1,000 calls.
constexpr const char* Script = R"(
  function ShowOften() local gauge = gauge; for i = 1, 1000 do gauge:Show(i, 1000) end end
  function Add(a, b) return a + b end
)";

// The colon call passes the gauge as argument 1 and the numbers as 2 and 3. The returned 1 tells
// Lua how many results are on the stack.
int ShowByHand(lua_State* L) {
  Gauge* gauge = *static_cast<Gauge**>(luaL_checkudata(L, 1, "Gauge"));
  lua_pushnumber(L,
                 gauge->Show(static_cast<float>(luaL_checknumber(L, 2)), static_cast<float>(luaL_checknumber(L, 3))));
  return 1;
}

}  // namespace

BENCH(LuaCalls) {
  const Sandbox sandbox;
  const Ref<Gauge> gauge = SceneObject::Create("Gauge")->AddComponent<Gauge>();
  Lua::Globals().Set("gauge", gauge);
  Lua::Run(Script, "bench");

  const std::unique_ptr<lua_State, void (*)(lua_State*)> bare(luaL_newstate(), &lua_close);
  lua_State* L = bare.get();
  *static_cast<Gauge**>(lua_newuserdata(L, sizeof(Gauge*))) = gauge.Get();
  // The name must match the one ShowByHand checks, or each call would raise an error.
  luaL_newmetatable(L, "Gauge");
  lua_newtable(L);
  // From here each call takes the top off the stack: the function goes into the method table, that
  // table into the metatable, the metatable onto the userdata, and the userdata into the global.
  lua_pushcfunction(L, &ShowByHand);
  lua_setfield(L, -2, "Show");
  lua_setfield(L, -2, "__index");
  lua_setmetatable(L, -2);
  lua_setglobal(L, "gauge");
  if (luaL_dostring(L, Script)) throw std::runtime_error(lua_tostring(L, -1));

  const LuaFunction showOften = Lua::Globals().FindFunction("ShowOften");
  bench::Compare("Lua: 1,000 calls of a described method", {[&] { showOften.Call(); }}, "registered by hand", {[&] {
                   lua_getglobal(L, "ShowOften");
                   lua_call(L, 0, 0);
                 }},
                 bench::AtMost(2));

  const LuaFunction add = Lua::Globals().FindFunction("Add");
  lua_getglobal(L, "Add");
  // Takes the function off the stack and keeps it in the registry under a number, so that the loop
  // needs no lookup by name.
  const int bareAdd = luaL_ref(L, LUA_REGISTRYINDEX);
  bench::Compare("Lua: 1,000 calls of a cached function", {[&] {
                   for (int i = 0; i < 1000; ++i) bench::DoNotOptimize(add.Call<float>(1.5f, 2.0f));
                 }},
                 "lua_pcall", {[&] {
                   for (int i = 0; i < 1000; ++i) {
                     lua_rawgeti(L, LUA_REGISTRYINDEX, bareAdd);
                     lua_pushnumber(L, 1.5);
                     lua_pushnumber(L, 2);
                     bench::DoNotOptimize(lua_pcall(L, 2, 1, 0));
                     bench::DoNotOptimize(lua_tonumber(L, -1));
                     // Removes the one result. Otherwise each call would leave a value behind and
                     // the stack would fill up.
                     lua_pop(L, 1);
                   }
                 }},
                 bench::AtMost(1.5));
}
