#pragma once
// What the framework offers to scripts besides its own classes. The facades LuaAsset, LuaComponent, LuaInput,
// LuaPrefabPool and LuaSqlite exist for scripts only, and stand in the .cpp.
#include "engine/scene/Component.h"
#include "scripting/lua/ScriptOwner.h"

namespace Ashgrove::Scripts::Lua {

// Entries are read through the table's metatable, so a script's table also gives the globals.
inline namespace Helper {
namespace LuaHelper {

engine::Callback<> GetFunction(const engine::LuaTable& table, const std::string& funName);
engine::LuaFunction GetLuaFunction(const engine::LuaTable& table, const std::string& funName);
// The entry that is named like the class T, as the callback that T derives from.
template <class T>
T GetLuaFunction(const engine::LuaTable& table) {
  return T{table.Get<typename T::Function>(engine::TypeOf<T>().Name)};
}
template <class T = engine::Value>
T GetObject(const engine::LuaTable& table, const std::string& objName) {
  return table.Get<T>(objName);
}

// Both give `lua` itself when it has no table of that name.
engine::LuaTable GetClass(const engine::LuaTable& lua, const std::string& className);
bool TryGetClass(const engine::LuaTable& lua, const std::string& className, engine::LuaTable& luaTable);

// The class tables of an object's scripts. A name is a script's path, with or without its ending.
engine::LuaTable GetLuaComponent(engine::Ref<engine::SceneObject> object, const std::string& luaName);
std::vector<engine::LuaTable> GetLuaComponents(engine::Ref<engine::SceneObject> object);

}  // namespace LuaHelper
}  // namespace Helper

// Hosts the routines of scripts that have no component: `LuaCoroutine.Instance:Run(...)`. They end with the scene.
class LuaCoroutine : public engine::Component, public ScriptOwner {
 public:
  static inline engine::Ref<LuaCoroutine> Instance;

  // Makes the host unless there is one.
  static void Create();

 protected:
  void OnDestroy() override { ReleaseAll(); }

  DESCRIBED(LuaCoroutine)
};

}  // namespace Ashgrove::Scripts::Lua
