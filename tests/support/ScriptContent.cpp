/*
 * Packs script texts into a package file, opens it with a ScriptReader and mounts that on the
 * manager of the language.
 */
#include "support/ScriptContent.h"

#include "engine/base/system/Files.h"
#include "scripting/lua/LuaEnvironment.h"
#include "scripting/lua/ScriptsManager.h"
#include "support/Sandbox.h"

using namespace Ashgrove::Scripts;

namespace {

engine::Shared<ScriptReader> Pack(const ScriptTexts& scripts) {
  // Removed with the file when Pack returns, so nothing can open the package by its path later.
  const TemporaryFolder folder;
  const std::filesystem::path file = folder.Path() / "scripts.pack";
  engine::Files::Write(file, Torvane::Support::IO::ScriptPackage::WritePackage(scripts));
  return std::make_shared<ScriptReader>(file.string());
}

}  // namespace

void AddLuaScripts(const ScriptTexts& scripts) { Lua::LuaManager::I()->Mount(Pack(scripts)); }
void AddQuorlScripts(const ScriptTexts& scripts) { Quorl::QuorlManager::I()->Mount(Pack(scripts)); }
void AddRumbelScripts(const ScriptTexts& scripts) { Rumbel::RumbelManager::I()->Mount(Pack(scripts)); }

std::string EvaluateLua(const std::string& expression) {
  // Only the first result is kept: `1 + 1` becomes the chunk `return tostring(1 + 1)` and gives
  // "2".
  return Lua::LuaEnvironment::I()->DoString("return tostring(" + expression + ')', "test", {}).at(0).ToString();
}
