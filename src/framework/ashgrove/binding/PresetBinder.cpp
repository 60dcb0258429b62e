/*
 * Turns the three parallel lists of a PresetBinder into trees by key when it wakes, and answers
 * look-ups from those trees. A binder with a name also enters itself in PresetManager, after its
 * presets are in place, and takes that name out when it is destroyed.
 */
#include "framework/ashgrove/binding/PresetBinder.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Common {

PresetBinder::Tree PresetBinder::GetPresetObject(const Key& key, const NamePath& path) const {
  const Tree preset = presets_.ValueOr(key.Name);
  // An empty path gives the preset's own tree, which presets_ holds in a Shared as that look-up
  // requires.
  return preset ? preset->GetChildTree(path) : nullptr;
}

// Lets the description offer each kind of key as a method of its own; an absent path counts as an
// empty one.
template <class K>
PresetBinder::Tree PresetBinder::GetBy(K key, const std::optional<NamePath>& path) const {
  return GetPresetObject(key, path.value_or(NamePath()));
}

Ref<Object> PresetBinder::GetReference(const std::string& key) const {
  const Tree preset = GetPresetObject(key);
  if (!preset) return nullptr;
  return preset->Target ? Ref<Object>(preset->Target) : Ref<Object>(preset->gameObject);
}

// When the preset has a target, GetReference gives that component and the cast yields none.
Ref<SceneObject> PresetBinder::GetGameObject(const std::string& key) const {
  return GetReference(key).As<SceneObject>();
}

void PresetBinder::OnWake() {
  for (size_t i = 0; i < keys_.size(); ++i) {
    // The lists may differ in length: with three keys and two types the third key is reported and
    // left out. This check also comes before the tree is built, which needs an object.
    const bool isWhole = i < objects_.size() && i < types_.size() && objects_[i];
    if (!isWhole || !presets_.TryAdd(keys_[i], std::make_shared<HierarchyTree>(objects_[i], types_[i])))
      Log::Error("The preset \"{0}\" of \"{1}\" is incomplete or listed twice", keys_[i], Owner().Path());
  }
  if (!Text::IsBlank(name_)) PresetManager::I()->RegistPresetBinder(this);
  // The trees hold all that is needed from here on.
  keys_.clear();
  objects_.clear();
  types_.clear();
}

void PresetBinder::OnDestroy() {
  // Existing() may give none, and then there is no entry to take out.
  if (const Ref<PresetManager> manager = PresetManager::Existing()) manager->RemovePresetBinder(this);
}

DESCRIBE(PresetBinder) {
  using B = PresetBinder;
  type.Inherits<Component>()
      .Field<&B::name_>("pb_name")
      .Field<&B::keys_>("lst_key")
      .Field<&B::objects_>("lst_val")
      .Field<&B::types_>("lst_type")
      .Properties<&B::Name>()
      .Method<static_cast<Ref<Object> (B::*)(const std::string&) const>(&B::GetReference)>("GetReference")
      .Methods<&B::GetGameObject>();
  for (const char* name : {"GetPresetObject", "Indexer"}) {
    type.Method<&B::GetBy<std::string>>(name).Defaults({nullptr});
    type.Method<&B::GetBy<Ref<SceneObject>>>(name).Defaults({nullptr});
    type.Method<&B::GetBy<Ref<Component>>>(name).Defaults({nullptr});
  }
}

void PresetManager::RegistPresetBinder(Ref<PresetBinder> binder) {
  if (!binders_.TryAdd(binder->Name(), binder))
    Log::Error("PresetBinder named {0} has already binded!", binder->Name());
}

void PresetManager::RemovePresetBinder(Ref<PresetBinder> binder) { binders_.Remove(binder->Name()); }

Ref<PresetBinder> PresetManager::GetPresetBinder(const std::string& name) const {
  // Asked separately only for the sake of the message; ValueOr would give none silently.
  if (!binders_.Contains(name)) Log::Error("PresetBinder named {0} has not binded!", name);
  return binders_.ValueOr(name);
}

DESCRIBE(PresetManager) {
  using M = PresetManager;
  type.Methods<&M::RegistPresetBinder, &M::RemovePresetBinder, &M::GetPresetBinder>();
}

}  // namespace Ashgrove::Common
