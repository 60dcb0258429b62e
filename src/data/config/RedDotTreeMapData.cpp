#include "data/config/RedDotTreeMapData.h"

#include "engine/base/types/Describe.h"

void RedDotTreeMapData::InitMap() {
  MapTreeNodes.Clear();
  for (const RedDotTreeMap& node : TreeNodeConfig) MapTreeNodes.Set(node.TreeNodeName, node);
}

DESCRIBE(StateCodeLua) { type.Fields<&StateCodeLua::CodeName, &StateCodeLua::Index>().Constructor<std::string, int>(); }

DESCRIBE(RedDotTreeMap) {
  using T = RedDotTreeMap;
  type.Fields<&T::TreeNodeName, &T::StateCodeList, &T::StateCodeWrapList>().Constructor<std::string>();
}

DESCRIBE(RedDotTreeMapData) {
  using T = RedDotTreeMapData;
  type.Inherits<engine::Asset>().Fields<&T::TreeNodeConfig>().State<&T::MapTreeNodes>().Methods<&T::InitMap>();
}
