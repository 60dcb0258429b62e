#pragma once
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

// Remembers the components of some classes on its object, when it is told to.
class GetComponentsCache : public engine::Component {
 public:
  bool IsIncludeChild = true;  // the active descendants' too
  std::vector<std::string> _CastTypeNameList;
  // By the class's full name.
  engine::Dictionary<std::string, std::vector<engine::Ref<engine::Component>>> _CacheComponetMap;

  // A name that is no class is reported and skipped.
  void GetAllCache();
  void ReleaseCache() { _CacheComponetMap.Clear(); }
  // Logs the number of cached classes.
  void GetCurComponentCount() const;

  DESCRIBED(GetComponentsCache)
};
