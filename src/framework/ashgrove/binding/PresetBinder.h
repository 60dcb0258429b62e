#pragma once
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/binding/HierarchyTree.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Common {

// Serves objects of a scene by key, each as a tree whose target is the component of the listed type:
//
//   - PresetBinder: {pb_name: Shop, lst_key: [Buy], lst_val: [./Footer/Buy], lst_type: [Button]}
//
// Every look-up gives none for what it does not find.
class PresetBinder : public engine::Component {
 public:
  using Tree = HierarchyTree::Tree;

  // A preset's key, given as it is or as the name of an object.
  struct Key {
    Key(std::string name) : Name(std::move(name)) {}
    Key(const char* name) : Name(name) {}
    Key(engine::Ref<engine::SceneObject> object) : Name(object->Name()) {}
    template <std::derived_from<Component> T>
    Key(engine::Ref<T> component) : Name(component->Owner().Name()) {}

    std::string Name;
  };

  // Unless it is blank, the binder is in PresetManager under it.
  const std::string& Name() const { return name_; }

  // The preset, or what lies at `path` below it.
  Tree GetPresetObject(const Key& key, const NamePath& path = {}) const;
  Tree operator[](const Key& key) const { return GetPresetObject(key); }

  // The preset's target, or its object when it has none.
  engine::Ref<engine::Object> GetReference(const std::string& key) const;
  // The component T of the preset's object.
  template <class T>
  engine::Ref<T> GetReference(const std::string& key) const {
    const Tree preset = GetPresetObject(key);
    return preset && preset->gameObject ? preset->GetComponent<T>() : nullptr;
  }
  // Only of a preset without a target.
  engine::Ref<engine::SceneObject> GetGameObject(const std::string& key) const;

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  template <class K>
  Tree GetBy(K key, const std::optional<NamePath>& path) const;

  std::string name_;
  // Side by side, and emptied on waking.
  std::vector<std::string> keys_;
  std::vector<engine::Ref<engine::SceneObject>> objects_;
  std::vector<std::string> types_;
  engine::Dictionary<std::string, Tree> presets_;

  DESCRIBED(PresetBinder)
};

inline namespace Controller {

class PresetManager : public Singleton::DCLSingletonBase<PresetManager> {
 public:
  // A name that is taken is refused with an error.
  void RegistPresetBinder(engine::Ref<PresetBinder> binder);
  // By name only: also the entry of another binder.
  void RemovePresetBinder(engine::Ref<PresetBinder> binder);
  // None, with an error, for an unknown name.
  engine::Ref<PresetBinder> GetPresetBinder(const std::string& name) const;

 private:
  engine::Dictionary<std::string, engine::Ref<PresetBinder>> binders_;

  DESCRIBED(PresetManager)
};

}  // namespace Controller
}  // namespace Ashgrove::Common
