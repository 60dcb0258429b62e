#include "data/config/StaticDataRefConfig.h"

#include "data/player/ActorPartStaticData.h"
#include "engine/base/types/Describe.h"

StaticDataRefConfig::StaticDataRefConfig() {
  ActorPartStaticData.Ensure();
  MapIdToChipBuffEffectEquip.Ensure();
  ListUIDotweenConfig.Ensure();
}

DESCRIBE(StaticDataRefConfig) {
  type.Inherits<engine::Asset>().Fields<&StaticDataRefConfig::luaconfig>();
  DescribeRefs(type);
}
