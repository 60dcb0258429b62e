/*
 * Maps names to pools so that code can reach a pool without holding it. Pools enter themselves on
 * waking and leave on destruction; CreatePrefabPool relies on that and registers nothing itself.
 * AddToPool finds a pool by name and passes the template on to it.
 */
#include "framework/ashgrove/pool/PrefabPoolManager.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Common {

void PrefabPoolManager::RegistPrefabPool(const std::string& name, Ref<PrefabPool> pool) {
  // The first pool keeps the name.
  if (!PrefabPools.TryAdd(name, pool)) Log::Error("A pool_base named {0} has already been registed", name);
}

Ref<PrefabPool> PrefabPoolManager::GetPrefabPool(const std::string& name) const {
  if (!PrefabPools.Contains(name)) Log::Error("No PrefabPool named {0} registed", name);
  // Null for an unknown name, after the error above.
  return PrefabPools.ValueOr(name);
}

Ref<PrefabPool> PrefabPoolManager::CreatePrefabPool(const std::string& poolName, bool dontDestoryOnLoad) {
  return SceneObject::Create(poolName)->AddComponent<PrefabPool>([&](PrefabPool& pool) {
    // OnWake reads both fields, so they are set in this callback and not on the returned
    // component.
    pool.poolName = poolName;
    pool.dontDestroy = dontDestoryOnLoad;
  });
}

DESCRIBE(PrefabPoolManager) {
  using M = PrefabPoolManager;
  type.State<&M::PrefabPools>()
      .Methods<&M::RegistPrefabPool, &M::RemovePrefabPool, &M::GetPrefabPool, &M::CreatePrefabPool>();
}

void PrefabPoolHelper::AddToPool(Ref<SceneObject> poolObject, const std::string& poolName, int preloadInstanceCount,
                                 float preloadInterval, bool limitFifo, int startDestroyTime, int destroyInterval) {
  if (const Ref<PrefabPool> pool = PrefabPoolManager::I()->GetPrefabPool(poolName))
    pool->AddObjectList(poolObject, preloadInstanceCount, preloadInterval, limitFifo, startDestroyTime,
                        destroyInterval);
}

DESCRIBE_NAMESPACE(Ashgrove::Common::Helper::PrefabPoolHelper) { type.Extensions<&PrefabPoolHelper::AddToPool>(); }

}  // namespace Ashgrove::Common
