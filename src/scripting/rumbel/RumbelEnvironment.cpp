#include "scripting/rumbel/RumbelEnvironment.h"

#include "engine/base/types/Describe.h"
#include "scripting/lua/LuaEnvironment.h"
#include "scripting/lua/ScriptsManager.h"

using namespace engine;
using Ashgrove::Scripts::Lua::LuaEnvironment;

namespace Ashgrove::Scripts::Rumbel {

RumbelKeywords RumbelKeywordConfig::keywords() { return {{"Log", &OnDebug}}; }

void RumbelKeywordConfig::OnDebug(const Shared<RumbelEventArg>& arg) { Log::Info(arg->Value); }

void RumbelEnvironment::OnWake() {
  RumbelManager::I()->ForceReload();
  conditions_ = LuaEnvironment::I()->CreateLua(std::string(), "RumbelCond");
  RumbelEnv::OnEvalCond = On<&RumbelEnvironment::EvalCond>(this);
  RumbelEnv::OnLoadScript = [](const std::string& name) { return RumbelManager::I()->Get(name)->Content; };
  RumbelEnv::OnEvalScript = On<&RumbelEnvironment::EvalScript>(this);
  RumbelEnv::SetKeywords(RumbelKeywordConfig::keywords());
  RumbelEnv::AutoLinkKeywords();
}

Shared<RumbelScript> RumbelEnvironment::CreateRumbel(const std::string& path) {
  const Shared<RumbelScript> script = RumbelEnv::Load(path);
  TableOf(script);
  return script;
}

std::optional<bool> RumbelEnvironment::EvalCond(const std::string& condition) {
  const Args results = LuaEnvironment::I()->DoString("return " + condition, "RumbelCond", conditions_);
  const bool* holds = results.size() == 1 ? results[0].Find<bool>() : nullptr;
  if (!holds) throw std::runtime_error("Rumbel condition returns a non bool value.");
  return *holds;
}

void RumbelEnvironment::EvalScript(const std::string& code, const Shared<RumbelScript>& script) {
  LuaEnvironment::I()->DoString(code, "RumbelEval", TableOf(script));
}

// Made on first use, since a script's first lines run while it is still loading.
LuaTable RumbelEnvironment::TableOf(const std::shared_ptr<RumbelScript>& script) {
  if (const LuaTable* table = tables_.Find(script)) return *table;
  return tables_.Add(script, LuaEnvironment::I()->CreateLua(std::string(), script->Path));
}

DESCRIBE(RumbelEnvironment) { type.Methods<&RumbelEnvironment::CreateRumbel>(); }

}  // namespace Ashgrove::Scripts::Rumbel
