#include "engine/lua/Lua.h"

#include "engine/lua/binding/Binding.h"

namespace engine::Lua {

using namespace lua;

LuaTable Globals() {
  const HostCall call;
  lua_pushglobaltable(call.L);
  return LuaTable(NewAnchor(call.L, -1));
}

LuaTable NewTable() {
  const HostCall call;
  lua_newtable(call.L);
  return LuaTable(NewAnchor(call.L, -1));
}

LuaTable NewEnvironment() {
  const LuaTable metatable = NewTable();
  metatable.Set("__index", Globals());
  const LuaTable environment = NewTable();
  environment.SetMetatable(metatable);
  return environment;
}

Args Run(std::string_view code, std::string_view chunkName, const LuaTable& environment) {
  const HostCall call;
  if (environment) {
    PushChunkMaker(call.L, code, chunkName);
    PushAnchored(call.L, environment.GetAnchor());
    if (lua_getmetatable(call.L, -1)) {
      lua_pushvalue(call.L, -3);
      lua_pushboolean(call.L, true);
      lua_rawset(call.L, -3);  // so the maker lasts as long as one of its environments
      lua_pop(call.L, 1);
    }
    call.Run(1, 1);
  } else {
    LoadChunk(call.L, code, chunkName);
  }
  return call.RunForAll();
}

void AddLoader(std::function<std::optional<std::string>(const std::string&)> loader) {
  Interpreter::Get().Loaders.push_back(std::move(loader));
}

void Collect(bool full) {
  lua_State* L = Interpreter::Get().Main;
  if (!full) {
    lua_gc(L, LUA_GCSTEP, 0);
    return;
  }
  const HostCall call;
  PrepareCollection(L);
  lua_gc(L, LUA_GCCOLLECT);
}

bool IsScripted(const CallbackIdentity& callback) { return callback.Target == &scriptMark; }

}  // namespace engine::Lua
