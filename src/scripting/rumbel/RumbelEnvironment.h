#pragma once
#include "engine/lua/LuaValues.h"
#include "framework/ashgrove/common/SingletonBases.h"
#include "scripting/rumbel/RumbelEnv.h"

namespace Ashgrove::Scripts::Rumbel {

using namespace Torvane::Support::Lang::Rumbel;

namespace RumbelKeywordConfig {

RumbelKeywords keywords();
// "Log". Like any keyword it leaves the script waiting.
void OnDebug(const engine::Shared<RumbelEventArg>& arg);

}  // namespace RumbelKeywordConfig

// Hosts Rumbel on Lua. A script's "eval" lines run in a table of its own. Conditions run in one table for all, so
// they see Lua's globals (`_G.name = ...`) and not a script's variables.
class RumbelEnvironment : public Common::Singleton::DCLSingletonBase<RumbelEnvironment> {
 public:
  // Loads a script of the Rumbel package, which runs up to its first keyword inside this call.
  engine::Shared<RumbelScript> CreateRumbel(const std::string& path);

 protected:
  void OnWake() override;

 private:
  std::optional<bool> EvalCond(const std::string& condition);
  void EvalScript(const std::string& code, const engine::Shared<RumbelScript>& script);
  engine::LuaTable TableOf(const std::shared_ptr<RumbelScript>& script);

  engine::Dictionary<std::shared_ptr<RumbelScript>, engine::LuaTable> tables_;
  engine::LuaTable conditions_;

  DESCRIBED(RumbelEnvironment)
};

}  // namespace Ashgrove::Scripts::Rumbel
