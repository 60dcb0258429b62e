#pragma once
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/pool/PrefabList.h"

namespace Ashgrove::Common {

// Parked instances of templates, handed out by the template's name. It is in PrefabPoolManager from waking to
// destruction. What it refuses, it logs as a warning.
//
//   - PrefabPool: {poolName: Marks, preloadPrefabs: [{poolObject: UI/Mark.prefab, preloadInstanceCount: 4}]}
class PrefabPool : public engine::Component {
 public:
  using Instance = engine::Ref<engine::SceneObject>;

  std::string poolName;
  bool dontDestroy = false;  // it survives scene loads, with every instance that stands under no other parent
  std::vector<PrefabPreset> preloadPrefabs;

  engine::Dictionary<std::string, engine::Ref<PrefabList>> DicPoolList;
  engine::Dictionary<Instance, engine::Ref<PrefabList>> InvertedIndex;
  engine::Signal<Instance> OnSpawn;
  engine::Signal<Instance> OnDespawn;  // also for an instance that was parked already

  engine::Ref<engine::Transform> PoolRoot() const { return root_; }

  // The settings are those of a PrefabPreset.
  virtual void AddObjectList(engine::Ref<engine::SceneObject> poolObject, int preloadInstanceCount,
                             float preloadInterval, bool limitFifo, int startDestroyTime, int destroyInterval);
  // Obsolete: "Embedded asset managerment class is obseleted. Please use Ovarin Framework to deal with resources."
  // The AssetBundleManager must have the bundle loaded. Does nothing when its `name`.prefab is no template.
  virtual void AddObjectListFromBundle(const std::string& bundle, const std::string& name, int preloadInstanceCount,
                                       float preloadInterval, bool limitFifo, int startDestroyTime,
                                       int destroyInterval);
  // Its instances go over the next frames, the active ones too.
  virtual void RemoveObjectList(const std::string& name);

  // The instance that the next spawn would take, and its list.
  virtual Instance GetFreeObject(const std::string& name, engine::Ref<PrefabList>& list);

  // The pose is local to `parent`, or without one to the list's root. None when there is nothing to hand out.
  virtual Instance Spawn(const std::string& name, engine::Vector3 position, engine::Quaternion rotation,
                         engine::Vector3 scale, engine::Ref<engine::Transform> parent);
  Instance Spawn(const std::string& name, engine::Vector3 position, engine::Vector3 eulerAngles, engine::Vector3 scale,
                 engine::Ref<engine::Transform> parent);
  Instance Spawn(const std::string& name);

  // The instance's component T. Only the form with a rotation throws when nothing was spawned.
  template <class T>
  engine::Ref<T> Spawn(const std::string& name, engine::Vector3 position, engine::Quaternion rotation,
                       engine::Vector3 scale, engine::Ref<engine::Transform> parent) {
    return SpawnOrThrow(name, position, rotation, scale, parent)->GetComponent<T>();
  }
  template <class T>
  engine::Ref<T> Spawn(const std::string& name, engine::Vector3 position, engine::Vector3 eulerAngles,
                       engine::Vector3 scale, engine::Ref<engine::Transform> parent) {
    const Instance instance = Spawn(name, position, eulerAngles, scale, parent);
    return instance ? instance->GetComponent<T>() : nullptr;
  }
  template <class T>
  engine::Ref<T> Spawn(const std::string& name) {
    return Spawn<T>(name, engine::Vector3::Zero, engine::Vector3::Zero, engine::Vector3::One, nullptr);
  }

  virtual void Despawn(Instance instance);

 protected:
  // Builds the root and the lists of `preloadPrefabs`.
  virtual void SetFromEditor();
  void OnWake() override;
  void OnDestroy() override;

 private:
  void AddList(const PrefabPreset& preset);
  Instance SpawnOrThrow(const std::string& name, engine::Vector3 position, engine::Quaternion rotation,
                        engine::Vector3 scale, engine::Ref<engine::Transform> parent);

  engine::Ref<engine::Transform> root_;

  DESCRIBED(PrefabPool)
};

}  // namespace Ashgrove::Common
