#pragma once
#include <vector>

#include "engine/assets/Asset.h"

// What one level of the tutorial offers.
struct GuideBuffConfig {
  std::vector<int> guideBuffIds;

  DESCRIBED(GuideBuffConfig)
};

// The buffs' tuning.
class BuffConfig : public engine::Asset {
 public:
  std::vector<int> initBuffIds;               // the player begins each battle with these
  std::vector<GuideBuffConfig> guideBuffIds;  // the first is for reaching level 2

  DESCRIBED(BuffConfig)
};
