#include "scripting/behaviours/LuaApi.h"

#include "data/store/sqlite/DatabaseInter.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/bundles/AssetBundleManager.h"
#include "framework/ashgrove/input/KeyboardListener.h"
#include "framework/ashgrove/pool/PrefabPoolManager.h"
#include "scripting/behaviours/LuaBehaviour.h"
#include "scripting/lua/ScriptsManager.h"

using namespace engine;

namespace Ashgrove::Scripts::Lua {

Callback<> LuaHelper::GetFunction(const LuaTable& table, const std::string& funName) {
  return table.Get<Callback<>>(funName);
}

LuaFunction LuaHelper::GetLuaFunction(const LuaTable& table, const std::string& funName) {
  return table.Get<LuaFunction>(funName);
}

LuaTable LuaHelper::GetClass(const LuaTable& lua, const std::string& className) {
  LuaTable found;
  TryGetClass(lua, className, found);
  return found;
}

bool LuaHelper::TryGetClass(const LuaTable& lua, const std::string& className, LuaTable& luaTable) {
  const auto found = lua.Get<LuaTable>(className);
  luaTable = found ? found : lua;
  return static_cast<bool>(found);
}

LuaTable LuaHelper::GetLuaComponent(Ref<SceneObject> object, const std::string& luaName) {
  for (const Ref<ILuaBehaviour>& behaviour : object->GetComponents<ILuaBehaviour>()) {
    const Shared<ScriptData> script = behaviour->LuaData();
    if (script->ShortPath == luaName || script->Path == luaName) return behaviour->LuaInstance();
  }
  return {};
}

std::vector<LuaTable> LuaHelper::GetLuaComponents(Ref<SceneObject> object) {
  std::vector<LuaTable> tables;
  for (const Ref<ILuaBehaviour>& behaviour : object->GetComponents<ILuaBehaviour>())
    tables.push_back(behaviour->LuaInstance());
  return tables;
}

void LuaCoroutine::Create() {
  if (!Instance) Instance = SceneObject::Create("Lua Coroutine Host")->AddComponent<LuaCoroutine>();
}

DESCRIBE(LuaCoroutine) {
  type.Inherits<Component>()
      .Implements<ScriptOwner>()
      .State<&LuaCoroutine::Instance>()
      .Methods<&LuaCoroutine::Create>();
}

namespace {

namespace LuaComponent {

LuaTable GetLuaComponent(Ref<Component> component, const std::string& luaName) {
  return LuaHelper::GetLuaComponent(component->Owner(), luaName);
}
std::vector<LuaTable> GetLuaComponents(Ref<Component> component) {
  return LuaHelper::GetLuaComponents(component->Owner());
}

DESCRIBE_NAMESPACE(Ashgrove::Scripts::Lua::Api::LuaComponent) {
  type.Method<Overload<LuaFunction(const LuaTable&, const std::string&)>(&LuaHelper::GetLuaFunction)>("GetFunction")
      .Method<&LuaHelper::GetObject<Value>>("GetObject")
      .Methods<&LuaHelper::GetLuaComponent, &LuaHelper::GetLuaComponents, &GetLuaComponent, &GetLuaComponents>();
}

}  // namespace LuaComponent

namespace LuaAsset {

auto Bundles() { return Data::AssetBundleManager::I(); }

auto Load(const std::string& filename) { return Bundles()->Load(filename); }
auto GetAssetBundle(const std::string& filename) { return Bundles()->GetAssetBundle(filename); }
void LoadAsync(const std::string& filename) { Bundles()->LoadAsync(filename).Detach(); }
void UnLoad(const std::string& filename, bool force) { Bundles()->Unload(filename, force); }
void UnLoadUnusedAssets() { Bundles()->UnloadUnusedAssets(); }
bool IsLoaded(const std::string& fileName) { return Bundles()->IsLoaded(fileName); }

DESCRIBE_NAMESPACE(Ashgrove::Scripts::Lua::Api::LuaAsset) {
  type.Methods<&Load, &GetAssetBundle, &LoadAsync, &UnLoad, &UnLoadUnusedAssets, &IsLoaded>();
}

}  // namespace LuaAsset

namespace LuaInput {

using Keys = Input::KeyboardListener;

template <class Key>
bool CheckKey(Key key) {
  return Keys::I()->CheckKey(key);
}
template <bool (Keys::*IsHeld)() const>
bool Held() {
  return (*Keys::I().*IsHeld)();
}

void RegistKeyDownEvent(Callback<KeyCode> handler) { Keys::I()->OnKeyDown.Add(std::move(handler)); }
void RemoveKeyDownEvent(Callback<KeyCode> handler) { Keys::I()->OnKeyDown.Remove(handler); }
void RegistKeyUpEvent(Callback<KeyCode> handler) { Keys::I()->OnKeyUp.Add(std::move(handler)); }
void RemoveKeyUpEvent(Callback<KeyCode> handler) { Keys::I()->OnKeyUp.Remove(handler); }

DESCRIBE_NAMESPACE(Ashgrove::Scripts::Lua::Api::LuaInput) {
  type.Method<&CheckKey<KeyCode>>("CheckKey")
      .Method<&CheckKey<int>>("CheckKey")
      .Methods<&RegistKeyDownEvent, &RemoveKeyDownEvent, &RegistKeyUpEvent, &RemoveKeyUpEvent>()
      .Property<&Held<&Keys::Shift>>("Shift")
      .Property<&Held<&Keys::Control>>("Control")
      .Property<&Held<&Keys::Alter>>("Alter")
      .Property<&Held<&Keys::CapsLock>>("CapsLock")
      .Property<&Held<&Keys::Tab>>("Tab")
      .Property<&Held<&Keys::Space>>("Space");
}

}  // namespace LuaInput

namespace LuaPrefabPool {

Ref<Common::PrefabPool> CreatePrefabPool(const std::string& poolName, bool dontDestoryOnLoad) {
  return Common::PrefabPoolManager::I()->CreatePrefabPool(poolName, dontDestoryOnLoad);
}
Ref<Common::PrefabPool> GetPrefabPool(const std::string& poolName) {
  return Common::PrefabPoolManager::I()->GetPrefabPool(poolName);
}

DESCRIBE_NAMESPACE(Ashgrove::Scripts::Lua::Api::LuaPrefabPool) { type.Methods<&CreatePrefabPool, &GetPrefabPool>(); }

}  // namespace LuaPrefabPool

namespace LuaSqlite {

// The number of rows changed, or DatabaseInter::Failed.
int ExecuteNonQuery(const std::string& filePath, const std::string& sql) {
  using namespace Data::Core::Sqlite;
  const Ref<DatabaseInter> databases = DatabaseInter::I();
  const Shared<SqliteInstance> database = databases->Connect(filePath, Data::Core::DataPathType::LocalDataPath);
  if (!database) return DatabaseInter::Failed;
  const int changed = databases->ExecuteNonQuery(database->Connection, sql);
  databases->Close(database);
  return changed;
}

DESCRIBE_NAMESPACE(Ashgrove::Scripts::Lua::Api::LuaSqlite) { type.Methods<&ExecuteNonQuery>(); }

}  // namespace LuaSqlite
}  // namespace
}  // namespace Ashgrove::Scripts::Lua
