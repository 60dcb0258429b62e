#include "ui/framework/screen/LuaUIMGR.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Layers.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "framework/game/extensions/Hierarchy.h"

using namespace engine;

namespace {

std::string KeyOf(Ref<Object> obj) {
  const Ref<Component> component = obj.As<Component>();
  const SceneObject& object = component ? component->Owner() : *obj.As<SceneObject>();
  return obj->GetType().Name + '_' + object.Name();
}

}  // namespace

void LuaUIMGR::Init(const std::string& name) {
  m_UIName = name;
  Init();
}

void LuaUIMGR::Init() {
  Owner().SetLayer(Layers::IndexOf("UINew"));
  BuildIndex();
  SetUpCanvas();
}

void LuaUIMGR::BuildIndex() {
  m_RepeatNameCounterMap.Clear();
  ListRef.clear();
  listedKeys_.clear();
  for (const Ref<SceneObject>& object : ExtensionMethods::GetAllChildren(Owner(), true, true))
    AddCompenentKVToMap(object);
  for (const Ref<Component>& component : GetComponentsInChildren<Component>(Inactive::Include))
    AddCompenentKVToMap(component);
}

void LuaUIMGR::SetUpCanvas() {
  m_Canvas = GetComponent<Canvas>();
  if (!m_CanvasOn) {
    if (m_Canvas) m_Canvas->DestroyNow();
    return;
  }
  if (!m_Canvas) {
    m_Canvas = Owner().AddComponent<Canvas>();
    Owner().GetOrAddComponent<PointerRaycaster>();
  }
  m_Canvas->SetOverridesSorting(true);
  m_Canvas->SortingOrder = m_SortOrder;
  m_Canvas->SortingLayer = SortingLayer::Named(ToString(m_SortLayer));
}

std::string LuaUIMGR::Repeated(const std::string& key) { return Format("{0}_{1}", key, GetRepeatNameCount(key)); }

void LuaUIMGR::AddCompenentKVToMap(Ref<Object> obj) {
  std::string key = KeyOf(obj);
  if (listedKeys_.contains(key)) key = Repeated(key);
  listedKeys_.insert(key);
  ListRef.push_back({std::move(key), obj});
}

void LuaUIMGR::AddCompenentToMap(Ref<Object> obj, ObjectMap& map) {
  const std::string key = KeyOf(obj);
  for (std::string free = key; !map.TryAdd(free, obj);) free = Repeated(key);
}

std::string LuaConfig::GetLuaPathByName(const std::string& name) const {
  const auto entry = std::ranges::find(mLuaPathConfigs, name, &LuaPathConfig::name);
  return entry == mLuaPathConfigs.end() ? "" : entry->path;
}

DESCRIBE(ObjectRefKV) { type.Fields<&ObjectRefKV::Key, &ObjectRefKV::Value>(); }

DESCRIBE(LuaUIMGR) {
  using M = LuaUIMGR;
  type.Inherits<Component>()
      .Fields<&M::m_UIName, &M::m_SortOrder, &M::m_CanvasOn, &M::ResetRectOn, &M::m_SortLayer>()
      .State<&M::m_Canvas, &M::ListRef, &M::m_RepeatNameCounterMap>()
      .Method<Overload<void()>(&M::Init)>("Init")
      .Method<Overload<void(const std::string&)>(&M::Init)>("Init")
      .Methods<&M::GetRepeatNameCount, &M::AddCompenentKVToMap, &M::AddCompenentToMap>();
}

DESCRIBE(LuaPathConfig) { type.Fields<&LuaPathConfig::name, &LuaPathConfig::path>(); }

DESCRIBE(LuaConfig) {
  type.Inherits<Asset>().Fields<&LuaConfig::mLuaPathConfigs>().Methods<&LuaConfig::GetLuaPathByName>();
}
