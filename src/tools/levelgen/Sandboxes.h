#pragma once
// Components for trying things out in a scene.
#include "engine/base/Callback.h"
#include "engine/lua/LuaValues.h"
#include "engine/scene/Component.h"

namespace Morrowgate::LevelGen {

class LevelGenerator;

// Shows ten levels of one generator side by side.
class TESTLEVELCLONE : public engine::Component {
 public:
  engine::Ref<LevelGen::LevelGenerator> LevelGenerator;

 protected:
  void OnStart() override { StartRoutine(GenerateAll()); }

 private:
  engine::Routine GenerateAll();

  DESCRIBED(TESTLEVELCLONE)
};

// Calls a function of the script "Player/xxx.lua".
class LuaTestRunner : public engine::Component {
 public:
  engine::LuaFunction OnGetHitpoint;
  engine::LuaTable table;

  // The full names of the described types whose namespace contains "xxx.Lua".
  static std::vector<std::string> Types();
  void Init();
  void Call() const { OnGetHitpoint.Call(1); }

 protected:
  void OnDestroy() override;

  DESCRIBED(LuaTestRunner)
};

}  // namespace Morrowgate::LevelGen
