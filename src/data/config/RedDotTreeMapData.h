#pragma once
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "framework/core/StateCode.h"

// A state code that the scripts define.
struct StateCodeLua {
  std::string CodeName;
  int Index = 0;

  bool operator==(const StateCodeLua&) const = default;
  struct Hash {
    size_t operator()(const StateCodeLua& code) const { return code.Index; }
  };

  DESCRIBED(StateCodeLua)
};

// The state codes that light one node of the red-dot tree.
struct RedDotTreeMap {
  std::string TreeNodeName;
  std::vector<StateCode> StateCodeList = {};
  std::vector<StateCodeLua> StateCodeWrapList = {};

  DESCRIBED(RedDotTreeMap)
};

class RedDotTreeMapData : public engine::Asset {
 public:
  std::vector<RedDotTreeMap> TreeNodeConfig;
  engine::Dictionary<std::string, RedDotTreeMap> MapTreeNodes;

  // Rebuilds the map from the list. Of two entries with one name, the later counts.
  void InitMap();

  DESCRIBED(RedDotTreeMapData)
};
