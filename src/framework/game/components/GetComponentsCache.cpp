#include "framework/game/components/GetComponentsCache.h"

#include "engine/base/types/Describe.h"

using namespace engine;

void GetComponentsCache::GetAllCache() {
  ReleaseCache();
  for (const std::string& name : _CastTypeNameList) {
    const TypeInfo* wanted = Types::Find(name);
    if (!wanted) {
      Log::Error("[GetComponentsCache] : there is no class \"{0}\"", name);
      continue;
    }
    auto found = IsIncludeChild ? GetComponentsInChildren<Component>() : GetComponents<Component>();
    std::erase_if(found, [&](const Ref<Component>& component) { return !component->GetType().Is(*wanted); });
    _CacheComponetMap.Set(wanted->FullName, std::move(found));
  }
  Log::Info("[GetComponentsCache] :本次缓存了{0}个Type", _CacheComponetMap.size());
}

void GetComponentsCache::GetCurComponentCount() const {
  Log::Info("[GetComponentsCache] :当前缓存了{0}个Type", _CacheComponetMap.size());
}

DESCRIBE(GetComponentsCache) {
  using T = GetComponentsCache;
  type.Inherits<Component>()
      .Fields<&T::IsIncludeChild, &T::_CastTypeNameList>()
      .State<&T::_CacheComponetMap>()
      .Methods<&T::GetAllCache, &T::ReleaseCache, &T::GetCurComponentCount>();
}
