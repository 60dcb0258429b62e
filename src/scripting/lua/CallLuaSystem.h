#pragma once
#include "framework/core/Singleton.h"
#include "scripting/lua/ScriptOwner.h"

class Actor;
namespace engine {
class SceneObject;
enum class TaskStatus : int32_t;
}  // namespace engine

// The game's calls into "main.lua". The function is looked up at every call, and one that is missing is skipped, as
// all are before Init. A script's error reaches the caller as LuaError.
class CallLuaSystem : public Singleton<CallLuaSystem>, public ScriptOwner {
 public:
  using Name = std::string_view;
  using Target = engine::Ref<engine::SceneObject>;

  // Runs "main.lua" and then its function "Init". The package is read anew, since a start that failed for its scripts
  // is tried again once they are repaired.
  void Init();
  // Also ends the listeners and timers that the script gave to this owner.
  void Dispose() override;

  void CallFunctionWithNoParam(Name function);
  void CallFunctionWithInt(Name function, int param);
  void CallFunctionWithInt(Name function, const std::string& param);
  void CallFunctionWithStringInt(Name function, const std::string& param1, int param2);
  void CallFunctionWithStringString(Name function, const std::string& param1, const std::string& param2);
  void CallFunctionWithStringObject(Name function, const std::string& param1, Target param2);
  void CallFunctionWithStringFloatObjectAction(Name function, const std::string& param1, float param2, Target param3,
                                               engine::Callback<Target> param4);
  // None when the function is missing or returns nothing.
  std::optional<engine::TaskStatus> CallFunctionWithStringString_TaskStatus(Name function, const std::string& param1,
                                                                            const std::string& param2);
  void CallFunctionWithActorAddBuff(Name function, engine::Ref<Actor> actor, int buffId, const std::string& buffName,
                                    float duration, bool single, float tickInterval, const engine::Args& extra);
  void CallFunctionWithActorRemoveBuff(Name function, engine::Ref<Actor> actor, const std::string& buffName);

 private:
  engine::LuaFunction Find(Name function) const;

  engine::LuaTable mainTable;

  DESCRIBED(CallLuaSystem)
};

// The main menu's way to the screens that are written in Lua: "testFramework.lua".
class LuaFunctionManager {
 public:
  engine::Callback<> OnClickPopMain;
  engine::Callback<int> OnDoSth;
  engine::Callback<> OnDoSth2, OnDoSth3;

  // Made and initialised on first use.
  static LuaFunctionManager& I();
  void Init();
  // The instance stays.
  void Dispose() { table_ = {}; }

  void ClickPopMain() const { OnClickPopMain(); }
  void DoSth() const { OnDoSth(2004); }
  void DoSth2() const { OnDoSth2(); }
  void DoSth3() const { OnDoSth3(); }

 private:
  LuaFunctionManager() = default;

  engine::LuaTable table_;

  DESCRIBED(LuaFunctionManager)
};
