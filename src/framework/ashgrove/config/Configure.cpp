/*
 * Reads the configuration resource into `entries` and answers lookups from there. The lookups call
 * Load first, which returns at once after a successful read, so callers need no set-up of their
 * own. Paths go through PathConfig, which picks the platform's text and fills its placeholders.
 */
#include "framework/ashgrove/config/Configure.h"

#include "engine/assets/Assets.h"
#include "engine/base/json/Json.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Config::Configure {
namespace {

constexpr std::string_view ResourceName = "Ashgrove/Config";

struct Entries {
  JsonObject Paths, EventArgs, Configs;
  bool Loaded = false;
} entries;

// The result points into `parent`, which must outlive it. A member that is there but is no object
// counts as lacking.
const JsonObject& Section(const JsonObject& parent, const std::string& name) {
  const Value* member = parent.Find(name);
  const JsonObject* section = member ? member->Find<JsonObject>() : nullptr;
  if (!section) throw JsonError(Format("{0} lacks the object \"{1}\"", ResourceName, name));
  return *section;
}

}  // namespace

AT_STAGE(LoadOnStart, Stage::CodeLoaded) { Load(); }
AT_STAGE(ForgetConfiguration, Stage::EngineShutdown) { entries = {}; }

void Load(bool force) {
  if (entries.Loaded && !force) return;
  // Cleared before reading, so a forced reload that fails leaves no old values behind.
  entries = {};
  const Ref<TextAsset> resource = Assets::LoadResource<TextAsset>(ResourceName);
  // `Loaded` stays false here, so the next lookup searches for the resource again.
  if (!resource) return;
  const auto document = Json::Read<JsonObject>(resource->Text);
  entries.Paths = Section(Section(document, "ashgrove"), "paths");
  entries.EventArgs = Section(Section(document, "ashgrove"), "EventArgs");
  entries.Configs = Section(document, "config");
  // Set last: if a section is lacking, the exception leaves this false and the next Load starts
  // afresh.
  entries.Loaded = true;
}

std::string GetPath(const std::string& key) {
  Load();
  const Value* entry = entries.Paths.Find(key);
  if (!entry) throw Exceptions::AshgroveException(Format("{0} has no path {1}", ResourceName, key));
  // A key that exists but has neither a text for the platform nor a "Default" gives an empty path
  // instead of throwing.
  return PathConfig(*entry).GetPath(Application::Settings().Platform);
}

ConfigItem Get(const std::string& key) {
  Load();
  return ConfigItem(entries.Configs.At(key));
}

Dictionary<std::string, std::string> KnownEventArguments() {
  Load();
  Dictionary<std::string, std::string> arguments;
  // Written directly, not through ConfigItem, so texts keep their quotes and their placeholders
  // stay unfilled.
  for (const auto& [key, value] : entries.EventArgs) arguments.Add(key, Json::Write(value));
  return arguments;
}

DESCRIBE_NAMESPACE(Ashgrove::Config::Configure) {
  type.Properties<&LOCAL_DATA_PATH, &USER_DATA_PATH, &USER_SAVE_PATH, &LOG_PATH, &ERROR_REPORTER_PATH,
                  &LANGUAGE_DATA_PATH, &LUA_PACK_PATH, &QUORL_PACK_PATH, &PACKAGE_PATH, &BUNDLE_MANIFEST_FILE_PATH,
                  &DATA_BASE_PATH, &RUMBEL_PACK_PATH, &KnownEventArguments>()
      .Methods<&GetPath, &Get, &Load>()
      .Defaults({false});
}

}  // namespace Ashgrove::Config::Configure
