/*
 * Wakes as a named pool, builds a PrefabList for each template and hands instances out and back.
 * OnWake registers the pool, then SetFromEditor makes the root and the preloaded lists. Spawn
 * looks a list up by template name in DicPoolList, poses the instance, activates it through the
 * list and signals; Despawn needs no name, since InvertedIndex leads from the instance to its
 * list. The lists maintain InvertedIndex, while this class maintains DicPoolList.
 */
#include "framework/ashgrove/pool/PrefabPool.h"

#include <set>

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/bundles/AssetBundleManager.h"
#include "framework/ashgrove/pool/PrefabPoolManager.h"

using namespace engine;

namespace Ashgrove::Common {

namespace {

// Whether a copy of `object` would wake a pool of that name, or a pool that preloads one.
bool LeadsToPool(Ref<SceneObject> object, const std::string& poolName, std::set<Ref<SceneObject>>& seen) {
  // An object met before is not searched again, which ends the recursion when templates preload
  // each other.
  if (!object || !seen.insert(object).second) return false;
  return std::ranges::any_of(object->GetComponentsInChildren<PrefabPool>(Inactive::Include), [&](Ref<PrefabPool> pool) {
    // For a pool Marks, a template holding a pool Icons is refused if Icons preloads something
    // that holds another Marks.
    return pool->poolName == poolName || std::ranges::any_of(pool->preloadPrefabs, [&](const PrefabPreset& preset) {
             return LeadsToPool(preset.poolObject, poolName, seen);
           });
  });
}

}  // namespace

void PrefabPool::OnWake() {
  PrefabPoolManager::I()->RegistPrefabPool(poolName, this);
  SetFromEditor();
  if (dontDestroy) Owner().KeepAcrossScenes();
}

void PrefabPool::OnDestroy() {
  if (const Ref<PrefabPoolManager> manager = PrefabPoolManager::Existing()) manager->RemovePrefabPool(poolName);
}

void PrefabPool::SetFromEditor() {
  // Comes before the lists, because SetInfo puts each list's root under this one.
  root_ = SceneObject::Create("Pool-" + poolName + "-Prefabs")->GetTransform();
  // The root is made without a parent, so keeping the pool's own object does not cover it.
  if (dontDestroy) root_->Owner().KeepAcrossScenes();
  for (const PrefabPreset& preset : preloadPrefabs) Guard([&] { AddList(preset); }, poolName);
}

void PrefabPool::AddList(const PrefabPreset& preset) {
  const std::string name = preset.poolObject->Name();
  // Checked before any copy is made: a copy would wake a pool that preloads the same template, and
  // so on without end.
  if (std::set<Ref<SceneObject>> seen; LeadsToPool(preset.poolObject, poolName, seen))
    return Log::Error("The pool {0} cannot hold {1}, which would make that pool again", poolName, name);
  const Ref<PrefabList> list = Owner().AddComponent<PrefabList>();
  list->SetInfo(this, preset);
  list->AddInstanceToList(preset.preloadInstanceCount, preset.preloadInterval > 0);
  DicPoolList.TryAdd(name, list);
}

void PrefabPool::AddObjectList(Ref<SceneObject> poolObject, int preloadInstanceCount, float preloadInterval,
                               bool limitFifo, int startDestroyTime, int destroyInterval) {
  // Names are the keys, so a different template with a name in use is refused too.
  if (DicPoolList.Contains(poolObject->Name()))
    return Log::Warning("PoolObject name = {0} has already registed", poolObject->Name());
  AddList({poolObject, preloadInstanceCount, preloadInterval, limitFifo, startDestroyTime,
           static_cast<float>(destroyInterval)});
}

void PrefabPool::AddObjectListFromBundle(const std::string& bundle, const std::string& name, int preloadInstanceCount,
                                         float preloadInterval, bool limitFifo, int startDestroyTime,
                                         int destroyInterval) {
  if (const Ref<SceneObject> loaded =
          Data::AssetBundleManager::I()->GetAsset(bundle, name + ".prefab").As<SceneObject>())
    AddObjectList(loaded, preloadInstanceCount, preloadInterval, limitFifo, startDestroyTime, destroyInterval);
}

void PrefabPool::RemoveObjectList(const std::string& name) {
  const Ref<PrefabList> list = DicPoolList.ValueOr(name);
  // The name is free at once, but InvertedIndex keeps the instances until each is destroyed, so
  // Despawn still finds their list.
  if (DicPoolList.Remove(name)) list->DestroyAllListObject();
}

Ref<SceneObject> PrefabPool::GetFreeObject(const std::string& name, Ref<PrefabList>& list) {
  list = DicPoolList.ValueOr(name);
  if (list) return list->GetFreeObject();
  Log::Warning("PoolItem {0} have not registed!", name);
  return nullptr;
}

Ref<SceneObject> PrefabPool::Spawn(const std::string& name, Vector3 position, Quaternion rotation, Vector3 scale,
                                   Ref<Transform> parent) {
  Ref<PrefabList> list;
  const Instance instance = GetFreeObject(name, list);
  if (!instance) return nullptr;

  Transform& transform = instance->GetTransform();
  // The pose is set before activation, so a parked instance is already in place when it becomes
  // active and its OnSpawn runs.
  transform.SetParent(parent ? parent : list->PrefabListRoot());
  transform.SetLocalScale(scale);
  transform.SetLocalRotation(rotation);
  transform.SetLocalPosition(position);
  list->SetObjectToActive(instance);
  OnSpawn(instance);
  // Comes after the move, since GetFreeObject may have added an instance that makes a surplus.
  list->ResetAutoDestroy();
  return instance;
}

Ref<SceneObject> PrefabPool::Spawn(const std::string& name, Vector3 position, Vector3 eulerAngles, Vector3 scale,
                                   Ref<Transform> parent) {
  return Spawn(name, position, Quaternion::Euler(eulerAngles), scale, parent);
}

Ref<SceneObject> PrefabPool::Spawn(const std::string& name) {
  return Spawn(name, Vector3::Zero, Quaternion::Identity, Vector3::One, nullptr);
}

Ref<SceneObject> PrefabPool::SpawnOrThrow(const std::string& name, Vector3 position, Quaternion rotation, Vector3 scale,
                                          Ref<Transform> parent) {
  // Both ways to fail give this message; an exception from Spawn is nested in it as the cause.
  const std::runtime_error failure("Error spawn " + name + " from pool " + poolName + ".");
  try {
    if (const Instance instance = Spawn(name, position, rotation, scale, parent)) return instance;
  } catch (const std::exception&) {
    std::throw_with_nested(failure);
  }
  throw failure;
}

void PrefabPool::Despawn(Instance instance) {
  // The instance must be live. Its entry stays while it is parked, so a second Despawn gets the
  // list's warning, not this one.
  const Ref<PrefabList> list = InvertedIndex.ValueOr(*instance);
  if (!list) return Log::Warning("{0} not find in MemoryPoolBase", instance->Name());
  list->SetObjectToDeactive(instance);
  OnDespawn(instance);
}

DESCRIBE(PrefabPool) {
  using P = PrefabPool;
  using Name = const std::string&;
  // Spawn is overloaded, so each cast picks the form to describe.
  type.Inherits<Component>()
      .ExecutionOrder(Config::ExecutionOrder::PREFAB_POOL)
      .Fields<&P::poolName, &P::dontDestroy, &P::preloadPrefabs>()
      .State<&P::DicPoolList, &P::InvertedIndex, &P::OnSpawn, &P::OnDespawn>()
      .Properties<&P::PoolRoot>()
      .Methods<&P::AddObjectList, &P::AddObjectListFromBundle, &P::RemoveObjectList, &P::Despawn, &P::GetFreeObject>()
      .Defaults({nullptr})
      .Method<static_cast<Instance (P::*)(Name)>(&P::Spawn)>("Spawn")
      .Method<static_cast<Instance (P::*)(Name, Vector3, Quaternion, Vector3, Ref<Transform>)>(&P::Spawn)>("Spawn")
      .Method<static_cast<Instance (P::*)(Name, Vector3, Vector3, Vector3, Ref<Transform>)>(&P::Spawn)>("Spawn");
}

}  // namespace Ashgrove::Common
