#pragma once
#include <vector>

#include "engine/assets/Asset.h"

namespace engine {
class Material;
class SkeletonData;
class Sprite;
}  // namespace engine

// A page of the story.
class PlotConfig : public engine::Asset {
 protected:
  PlotConfig() = default;

  DESCRIBED(PlotConfig)
};

class DefaultPlotConfig : public PlotConfig {
 public:
  std::vector<engine::Ref<engine::Sprite>> comic;

  DESCRIBED(DefaultPlotConfig)
};

class SpinePlotConfig : public PlotConfig {
 public:
  engine::Ref<engine::SkeletonData> skeletonDataAsset;
  engine::Ref<engine::Material> skeletonMeterial;

  DESCRIBED(SpinePlotConfig)
};
