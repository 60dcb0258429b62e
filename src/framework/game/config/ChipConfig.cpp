#include "framework/game/config/ChipConfig.h"

#include "engine/base/types/Describe.h"

using namespace engine;

Ref<SceneObject> ChipConfig::GetPrefab(const std::string& name) const {
  const auto found = std::ranges::find(ChipEffectConfig, name, &ChipEffectTable::Name);
  return found == ChipEffectConfig.end() ? nullptr : found->Prefab;
}

DESCRIBE(ChipEffectTable) { type.Fields<&ChipEffectTable::Name, &ChipEffectTable::Prefab>(); }

DESCRIBE(ChipConfig) {
  type.Inherits<Asset>().Fields<&ChipConfig::ChipEffectConfig>().Methods<&ChipConfig::GetPrefab>();
}
