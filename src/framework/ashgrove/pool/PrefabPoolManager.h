#pragma once
#include "framework/ashgrove/common/SingletonBases.h"
#include "framework/ashgrove/pool/PrefabPool.h"

namespace Ashgrove::Common {
inline namespace Controller {

class PrefabPoolManager : public Singleton::DCLSingletonBase<PrefabPoolManager> {
 public:
  engine::Dictionary<std::string, engine::Ref<PrefabPool>> PrefabPools;

  // A name that is taken is refused with an error.
  void RegistPrefabPool(const std::string& name, engine::Ref<PrefabPool> pool);
  // By name only, so a refused pool that is destroyed takes the first one's entry with it.
  void RemovePrefabPool(const std::string& name) { PrefabPools.Remove(name); }
  // None, with an error, for an unknown name.
  engine::Ref<PrefabPool> GetPrefabPool(const std::string& name) const;
  // Gives the new pool also when its name was refused.
  engine::Ref<PrefabPool> CreatePrefabPool(const std::string& poolName, bool dontDestoryOnLoad);

  DESCRIBED(PrefabPoolManager)
};

}  // namespace Controller

inline namespace Helper {
namespace PrefabPoolHelper {

// PrefabPool::AddObjectList on the pool of that name.
void AddToPool(engine::Ref<engine::SceneObject> poolObject, const std::string& poolName, int preloadInstanceCount,
               float preloadInterval, bool limitFifo, int startDestroyTime, int destroyInterval);

}  // namespace PrefabPoolHelper
}  // namespace Helper
}  // namespace Ashgrove::Common
