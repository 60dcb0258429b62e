/*
 * Keeps a registry of binders by name for the whole process, and in each binder a table of its
 * items by name. A waking binder fills its table first and registers last, so one found through
 * Get is ready to serve.
 */
#include "framework/ashgrove/binding/PrefabBinder.h"

#include "engine/assets/Asset.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/ashgrove/config/ExecutionOrder.h"

using namespace engine;

namespace Ashgrove::Common {
namespace {

Dictionary<std::string, Pin<PrefabBinder>>& Binders() {
  static Dictionary<std::string, Pin<PrefabBinder>> binders;
  return binders;
}

// An asset goes by its own name, a component by that of its object. Anything else must be a
// SceneObject, as the last cast is not checked.
std::string NameOf(Ref<Object> item) {
  if (const Ref<Asset> asset = item.As<Asset>()) return asset->Name;
  if (const Ref<Component> component = item.As<Component>()) return component->Owner().Name();
  return item.As<SceneObject>()->Name();
}

}  // namespace

PrefabBinder* PrefabBinder::Get(const std::string& name) { return Binders().ValueOr(name).Get(); }

// A refused binder is not pinned, but its own table still works for whoever refers to it directly.
void PrefabBinder::Set(Ref<PrefabBinder> binder) {
  if (!Binders().TryAdd(binder->binderName, Pin(binder.Get())))
    Log::Error("Binder {0} has already existed!", binder->binderName);
}

Ref<Object> PrefabBinder::operator[](const std::string& name) const {
  const Ref<Object>* item = itemsByName_.Find(name);
  return item ? *item : throw std::runtime_error("Object " + name + " not found!");
}

void PrefabBinder::OnWake() {
  if (dontDestroy) Owner().KeepAcrossScenes();
  for (const Ref<Object>& item : items) {
    // Empty slots are skipped. Of two items with the same name the first is served.
    if (item && !itemsByName_.TryAdd(NameOf(item), item))
      Log::Warning("Duplicate object name {0} in binder {1}", NameOf(item), binderName);
  }
  Set(this);
}

// The static registry would otherwise hold its pins until the process exits.
AT_STAGE(ForgetPrefabBinders, Stage::Shutdown) { Binders().Clear(); }

DESCRIBE(PrefabBinder) {
  using B = PrefabBinder;
  type.Inherits<Component>()
      .ExecutionOrder(Config::ExecutionOrder::PREFAB_BINDER)
      .Fields<&B::prefabPath, &B::binderName, &B::dontDestroy, &B::items>()
      .Properties<&B::Default>()
      .Methods<&B::Get, &B::Set>()
      .Method<(&B::operator[])>("GetObject")
      .Method<(&B::operator[])>("Indexer");
}

}  // namespace Ashgrove::Common
