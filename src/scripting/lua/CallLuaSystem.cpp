/*
 * Loads main.lua and lets native code call its functions by name with fixed sets of arguments.
 * Init can run again to start the scripts afresh: it releases what the last run held, has
 * LuaManager reload and forgets loaded modules before main.lua runs. Each call looks its function
 * up in mainTable anew, so a function that a script replaces there takes effect at the next call.
 * LuaFunctionManager separately loads testFramework.lua, as a single instance made on first use.
 */
#include "scripting/lua/CallLuaSystem.h"

#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTask.h"
#include "engine/lua/Lua.h"
#include "scripting/lua/LuaEnvironment.h"
#include "scripting/lua/ScriptsManager.h"

using namespace engine;
using Ashgrove::Scripts::Lua::LuaEnvironment;

namespace {

constexpr std::string_view ForgetModules = R"(
  for name, module in pairs(package.loaded) do
    if _G[name] ~= module then package.loaded[name] = nil end
  end
)";

}  // namespace

void CallLuaSystem::Init() {
  ReleaseAll();
  Ashgrove::Scripts::Lua::LuaManager::I()->ForceReload();
  Lua::Run(ForgetModules, "ForgetModules");
  // This must follow ForgetModules, since the modules that main.lua requires would otherwise still
  // come from the old package.loaded.
  mainTable = LuaEnvironment::I()->CreateLua("main.lua");
  CallFunctionWithNoParam("Init");
}

void CallLuaSystem::Dispose() {
  ReleaseAll();
  mainTable = {};
  Singleton::Dispose();
}

LuaFunction CallLuaSystem::Find(Name function) const {
  // mainTable is empty before Init and after Dispose; the result is then an empty function.
  return mainTable ? mainTable.FindFunction(function) : LuaFunction();
}

void CallLuaSystem::CallFunctionWithNoParam(Name function) { Find(function).Call(); }
void CallLuaSystem::CallFunctionWithInt(Name function, int param) { Find(function).Call(param); }
// The script receives a string here, not a number, whatever the method's name says.
void CallLuaSystem::CallFunctionWithInt(Name function, const std::string& param) { Find(function).Call(param); }

void CallLuaSystem::CallFunctionWithStringInt(Name function, const std::string& param1, int param2) {
  Find(function).Call(param1, param2);
}

void CallLuaSystem::CallFunctionWithStringString(Name function, const std::string& param1, const std::string& param2) {
  Find(function).Call(param1, param2);
}

void CallLuaSystem::CallFunctionWithStringObject(Name function, const std::string& param1, Target param2) {
  Find(function).Call(param1, param2);
}

void CallLuaSystem::CallFunctionWithStringFloatObjectAction(Name function, const std::string& param1, float param2,
                                                            Target param3, Callback<Target> param4) {
  Find(function).Call(param1, param2, param3, param4);
}

std::optional<TaskStatus> CallLuaSystem::CallFunctionWithStringString_TaskStatus(Name function,
                                                                                 const std::string& param1,
                                                                                 const std::string& param2) {
  const auto status = Find(function).Call<std::optional<TaskStatus>>(param1, param2);
  // The number comes from the script and can lie outside the enum. Both ends of the range are
  // allowed, and an absent status is handed on to the caller as it is.
  if (status && (*status < TaskStatus::Inactive || *status > TaskStatus::Running))
    throw LuaError(Format("{0} gave {1}, which is no TaskStatus", function, static_cast<int>(*status)));
  return status;
}

void CallLuaSystem::CallFunctionWithActorAddBuff(Name function, Ref<Actor> actor, int buffId,
                                                 const std::string& buffName, float duration, bool single,
                                                 float tickInterval, const Args& extra) {
  Find(function).Call(actor, buffId, buffName, duration, single, tickInterval, extra);
}

void CallLuaSystem::CallFunctionWithActorRemoveBuff(Name function, Ref<Actor> actor, const std::string& buffName) {
  // The script has to find the buff by its name, as the id given to CallFunctionWithActorAddBuff
  // is not passed here.
  Find(function).Call(actor, buffName);
}

LuaFunctionManager& LuaFunctionManager::I() {
  static std::unique_ptr<LuaFunctionManager> instance;
  if (instance) return *instance;
  instance.reset(new LuaFunctionManager);
  Singletons::AtShutdown([] { instance.reset(); });
  instance->Init();
  return *instance;
}

void LuaFunctionManager::Init() {
  Log::Info("[LuaFrameWork] Debuger:  Init");
  table_ = LuaEnvironment::I()->CreateLua("testFramework.lua");
  OnClickPopMain = table_.Get<Callback<>>("OnClickPopMain");
}

DESCRIBE(CallLuaSystem) {
  using C = CallLuaSystem;
  // CallFunctionWithInt has two overloads, so Overload must pick each one; both are then offered
  // under one name.
  type.Implements<ScriptOwner>()
      .State<&C::mainTable>()
      .Methods<&C::Init, &C::CallFunctionWithNoParam, &C::CallFunctionWithStringInt, &C::CallFunctionWithStringString,
               &C::CallFunctionWithStringObject, &C::CallFunctionWithStringFloatObjectAction,
               &C::CallFunctionWithStringString_TaskStatus, &C::CallFunctionWithActorAddBuff,
               &C::CallFunctionWithActorRemoveBuff>()
      .Method<Overload<void(Name, int)>(&C::CallFunctionWithInt)>("CallFunctionWithInt")
      .Method<Overload<void(Name, const std::string&)>(&C::CallFunctionWithInt)>("CallFunctionWithInt");
}

DESCRIBE(LuaFunctionManager) {
  using M = LuaFunctionManager;
  type.Properties<&M::I>()
      .State<&M::OnClickPopMain, &M::OnDoSth, &M::OnDoSth2, &M::OnDoSth3>()
      .Methods<&M::Init, &M::Dispose, &M::ClickPopMain, &M::DoSth, &M::DoSth2, &M::DoSth3>();
}
