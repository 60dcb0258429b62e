/*
 * Runs Lua chunks, each in a table of its own, and keeps named objects that scripts pass to one
 * another. The forms of CreateLua lead into one: a file yields a package path, a path yields the
 * script's text, and the text runs in a new table that already holds the presets and the view
 * model's fields. OnWake adds the loader through which require reaches the same package. The named
 * objects and the time of the last collection are static, and are reset at shutdown.
 */
#include "scripting/lua/LuaEnvironment.h"

#include "engine/assets/Asset.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Application.h"
#include "framework/ashgrove/binding/PresetBinder.h"
#include "scripting/lua/LuaViewModel.h"
#include "scripting/lua/ScriptsManager.h"

using namespace engine;

namespace Ashgrove::Scripts::Lua {
namespace {

using Presets = LuaEnvironment::Presets;

// An entry stays until Delete or the shutdown stage removes it, even when the script that pushed
// it is long done.
Dictionary<std::string, Value> registered;

// The first hit wins: for "a/b" it tries "a/b", then "a/b.lua", then "a/b.lua.txt". A module that
// is not there gives none, but Find still throws when the package itself cannot be opened.
std::optional<std::string> FindModule(const std::string& name) {
  for (const char* ending : {"", ".lua", ".lua.txt"}) {
    if (const Shared<ScriptData> script = LuaManager::I()->Find(name + ending)) return script->Content;
  }
  return std::nullopt;
}

// An unnamed binder goes by its owner, so one on "Shop" becomes "binder_Shop". If two presets end
// up with the same key, the later one replaces the earlier.
std::string KeyOf(const Common::PresetBinder& binder) {
  return binder.Name().empty() ? "binder_" + binder.Owner().Name() : binder.Name();
}

// The forms of CreateLua in which scripts leave out the view model.
LuaTable FromText(Ref<LuaEnvironment> self, Ref<TextAsset> code, const std::string& chunkName, const Presets& presets) {
  return self->CreateLua(code, chunkName, nullptr, presets);
}
LuaTable FromPackage(Ref<LuaEnvironment> self, const std::string& packagePath, const Presets& presets) {
  return self->CreateLua(packagePath, Ref<LuaViewModel>(), presets);
}
LuaTable NamedIn(Ref<LuaEnvironment> self, const std::string& scriptPath, bool inProject, const Presets& presets) {
  return self->CreateLuaNamedIn(scriptPath, inProject, nullptr, presets);
}

}  // namespace

AT_STAGE(ForgetScriptState, Stage::Shutdown) {
  registered.Clear();
  // Were the clock to begin again at zero, an old time left here would hold collection back until
  // the clock had passed it.
  LuaEnvironment::LastGcTime = 0;
}

void LuaEnvironment::OnWake() { engine::Lua::AddLoader(&FindModule); }

LuaTable LuaEnvironment::CreateLua(const std::string& code, const std::string& chunkName, Ref<LuaViewModel> viewmodel,
                                   const Presets& presets) {
  const LuaTable instance = engine::Lua::NewEnvironment();
  // Presets go in first, so a view model's field with the same key replaces a preset. Both must be
  // set before DoString, since the chunk's top-level code may already use them.
  for (const Ref<Common::PresetBinder>& binder : presets) instance.Set(KeyOf(*binder), binder);
  if (viewmodel) viewmodel->Bind(instance);
  DoString(code, chunkName, instance);
  return instance;
}

LuaTable LuaEnvironment::CreateLua(Ref<TextAsset> code, const std::string& chunkName, Ref<LuaViewModel> viewmodel,
                                   const Presets& presets) {
  return CreateLua(code->Text, chunkName, viewmodel, presets);
}

LuaTable LuaEnvironment::CreateLua(const std::string& packagePath, Ref<LuaViewModel> viewmodel,
                                   const Presets& presets) {
  return CreateLua(LoadFromPackage(packagePath), packagePath, viewmodel, presets);
}

LuaTable LuaEnvironment::CreateLuaNamedIn(const std::string& scriptPath, bool inProject, Ref<LuaViewModel> viewmodel,
                                          const Presets& presets) {
  const std::string file = inProject ? Application::Settings().DataPath.string() + '/' + scriptPath : scriptPath;
  // The text that was read goes on as the package path. The view model as second argument picks
  // that overload; a string there would make the text a chunk to run.
  return CreateLua(Files::Read(file), viewmodel, presets);
}

Args LuaEnvironment::DoString(const std::string& code, const std::string& chunkName, const LuaTable& table) {
  return engine::Lua::Run(code, chunkName, table);
}

std::string LuaEnvironment::LoadFromPackage(const std::string& packagePath) {
  return LuaManager::I()->Get(packagePath)->Content;
}

LuaTable LuaEnvironment::LuaEnv() const { return engine::Lua::Globals(); }

void LuaEnvironment::Collect() {
  // With the last collection at 5.0, a call at 6.0 still returns and one at 6.1 collects.
  if (Time::Now() - LastGcTime <= GC_INTERVAL) return;
  engine::Lua::Collect();
  LastGcTime = Time::Now();
}

void LuaRegister::Push(const std::optional<std::string>& name, Value object) {
  if (!name) throw std::invalid_argument("Name of lua variable cannot be null");
  if (registered.Contains(*name)) Log::Info("Key {0} has already been regist! Overwrited!", *name);
  registered.Set(*name, std::move(object));
}

Value LuaRegister::Get(const std::string& name) {
  if (!registered.Contains(name)) Log::Info("Key {0} not exist", name);
  // A key that is missing is only logged, and the caller gets an empty value.
  return registered.ValueOr(name);
}

void LuaRegister::Delete(const std::string& name) {
  if (!registered.Remove(name)) Log::Info("Key {0} not exist", name);
}

// Default arguments are not part of a member's pointer, so the forms without a view model need the
// free functions above to be callable from scripts.
DESCRIBE(LuaEnvironment) {
  using E = LuaEnvironment;
  using Text = const std::string&;
  using Model = Ref<LuaViewModel>;
  type.State<&E::GC_INTERVAL, &E::LastGcTime>()
      .Properties<&E::LuaEnv>()
      .Methods<&E::DoString, &E::LoadFromPackage, &E::Collect>()
      .Method<Overload<LuaTable(Text, Text, Model, const Presets&)>(&E::CreateLua)>("CreateLua")
      .Method<Overload<LuaTable(Ref<TextAsset>, Text, Model, const Presets&)>(&E::CreateLua)>("CreateLua")
      .Method<Overload<LuaTable(Text, Model, const Presets&)>(&E::CreateLua)>("CreateLua")
      .Method<&E::CreateLuaNamedIn>("CreateLua")
      .Method<&FromText>("CreateLua")
      .Method<&FromPackage>("CreateLua")
      .Method<&NamedIn>("CreateLua");
}

DESCRIBE_NAMESPACE(Ashgrove::Scripts::Lua::LuaRegister) {
  type.Methods<&LuaRegister::Push, &LuaRegister::Get, &LuaRegister::Delete>();
}

}  // namespace Ashgrove::Scripts::Lua
