#pragma once
#include "engine/lua/LuaValues.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace engine {
class TextAsset;
}
namespace Ashgrove::Common {
class PresetBinder;
}

namespace Ashgrove::Scripts::Lua {

class LuaViewModel;

// Where the game runs Lua. Once it exists, `require` finds the modules of the Lua package.
//
//   const LuaTable chips = LuaEnvironment::I()->CreateLua("BattleCore/ChipBuffEffect/ChipBuffEffectMGR.lua");
//   chips.FindFunction("InitChip").Call(row);
class LuaEnvironment : public Common::Singleton::DCLSingletonBase<LuaEnvironment> {
 public:
  using Presets = std::vector<engine::Ref<Common::PresetBinder>>;

  static constexpr float GC_INTERVAL = 1;
  static inline float LastGcTime = 0;

  // Runs a chunk in a new table and gives that: the chunk's own globals land there, and it sees the real ones, the
  // presets and the view model's fields. All forms throw LuaError.
  engine::LuaTable CreateLua(const std::string& code, const std::string& chunkName,
                             engine::Ref<LuaViewModel> viewmodel = {}, const Presets& presets = {});
  engine::LuaTable CreateLua(engine::Ref<engine::TextAsset> code, const std::string& chunkName,
                             engine::Ref<LuaViewModel> viewmodel = {}, const Presets& presets = {});
  engine::LuaTable CreateLua(const std::string& packagePath, engine::Ref<LuaViewModel> viewmodel = {},
                             const Presets& presets = {});
  // The file holds a package path. With `inProject` it lies in the content folder. Scripts call this as CreateLua too.
  engine::LuaTable CreateLuaNamedIn(const std::string& scriptPath, bool inProject,
                                    engine::Ref<LuaViewModel> viewmodel = {}, const Presets& presets = {});

  engine::Args DoString(const std::string& code, const std::string& chunkName, const engine::LuaTable& table);
  // Throws when the package lacks the script.
  std::string LoadFromPackage(const std::string& packagePath);
  // The interpreter, as its global table.
  engine::LuaTable LuaEnv() const;
  // A step of garbage collection, at most one in GC_INTERVAL of game time. It is asked for in every frame.
  void Collect();

 protected:
  void OnWake() override;
  void OnFrame() override { Collect(); }

  DESCRIBED(LuaEnvironment)
};

// Named objects that scripts leave for one another.
namespace LuaRegister {

// Throws without a name.
void Push(const std::optional<std::string>& name, engine::Value object);
engine::Value Get(const std::string& name);
void Delete(const std::string& name);

}  // namespace LuaRegister
}  // namespace Ashgrove::Scripts::Lua
