#pragma once
#include <string>
#include <vector>

#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
}

struct ChipEffectTable {
  std::string Name;
  engine::Ref<engine::SceneObject> Prefab;
  DESCRIBED(ChipEffectTable)
};

// The templates that chips put into the battle.
class ChipConfig : public engine::Asset {
 public:
  std::vector<ChipEffectTable> ChipEffectConfig;

  // None for an unknown name.
  engine::Ref<engine::SceneObject> GetPrefab(const std::string& name) const;

  DESCRIBED(ChipConfig)
};
