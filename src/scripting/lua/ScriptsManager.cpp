/*
 * Finds scripts by path in a package file and in the packages mounted over it. Find asks the
 * mounted ones first and opens the file only when they lack the path. The three managers differ
 * just in the setting that names their file.
 */
#include "scripting/lua/ScriptsManager.h"

#include <ranges>

#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/config/Configure.h"

using namespace engine;

namespace Ashgrove::Scripts {

Shared<ScriptReader> ScriptPackage::Scripts() {
  Load();
  return scripts_;
}

void ScriptPackage::Load() {
  if (!IsLoaded()) ForceReload();
}

void ScriptPackage::ForceReload() {
  const std::optional<std::string> path = PackagePath();
  if (!path || !std::filesystem::is_regular_file(*path)) return;
  try {
    // The new reader is complete before it is assigned, so a damaged file leaves the earlier
    // scripts in place.
    scripts_ = std::make_shared<ScriptReader>(*path);
  } catch (const std::exception& error) {
    throw FileError(Format("the scripts of {0} cannot be read: {1}", *path, error.what()));
  }
}

Shared<ScriptData> ScriptPackage::Find(const std::string& path) {
  // The package mounted last is asked first, so it hides scripts of the same path in those below.
  for (const Shared<ScriptReader>& package : mounted_ | std::views::reverse) {
    if (const Shared<ScriptData> script = package->TryGetScript(path)) return script;
  }
  if (Scripts()) return scripts_->TryGetScript(path);
  if (!mounted_.empty()) return nullptr;
  throw FileError(Format("Script {0} not found: there is no package \"{1}\"", path, PackagePath().value_or("")));
}

Shared<ScriptData> ScriptPackage::Get(const std::string& path) {
  const Shared<ScriptData> script = Find(path);
  // This second lookup is there for GetScript's exception. Without scripts_ there must be a
  // mounted package, or Find would have thrown already.
  return script ? script : (scripts_ ? scripts_ : mounted_.back())->GetScript(path);
}

DESCRIBE(ScriptPackage) {
  using P = ScriptPackage;
  type.Properties<&P::PackagePath, &P::Scripts, &P::IsLoaded>().Methods<&P::Load, &P::ForceReload>();
}

namespace Lua {
std::optional<std::string> LuaManager::PackagePath() const { return Config::Configure::LUA_PACK_PATH(); }
DESCRIBE(LuaManager) { type.Implements<ScriptPackage>(); }
}  // namespace Lua

namespace Quorl {
std::optional<std::string> QuorlManager::PackagePath() const { return Config::Configure::QUORL_PACK_PATH(); }
DESCRIBE(QuorlManager) { type.Implements<ScriptPackage>(); }
}  // namespace Quorl

namespace Rumbel {
std::optional<std::string> RumbelManager::PackagePath() const { return Config::Configure::RUMBEL_PACK_PATH(); }
DESCRIBE(RumbelManager) { type.Implements<ScriptPackage>(); }
}  // namespace Rumbel

}  // namespace Ashgrove::Scripts
