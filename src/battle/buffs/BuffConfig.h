#pragma once
#include <vector>

#include "battle/buffs/catalogue/artillery/ArtilleryBuff.h"
#include "battle/buffs/catalogue/common/CommonBuff.h"
#include "battle/buffs/catalogue/emission/EmissionBuff.h"
#include "battle/buffs/catalogue/obsolete/ObsoleteBuff.h"
#include "battle/buffs/catalogue/rifle/RifleBuff.h"
#include "battle/buffs/catalogue/sprint/SprintBuff.h"
#include "engine/assets/Asset.h"

struct WorkBenchConfig {
  DESCRIBED(WorkBenchConfig)
};

struct DropBuff {
  WorkBenchConfig workBench;

  DESCRIBED(DropBuff)
};

// What one level of the tutorial offers.
struct GuideBuffConfig {
  std::vector<int> guideBuffIds;

  DESCRIBED(GuideBuffConfig)
};

// The buffs' tuning, which they read at every use. A factor of 0.2 is a fifth; times are in seconds, angles in degrees.
class BuffConfig : public engine::Asset {
 public:
  CommonBuff commonBuff;
  SprintBuff sprintBuff;
  RifleBuff rifleBuff;
  EmissionBuff emissionBuff;
  ArtilleryBuff artilleryBuff;
  ObsoleteBuff obsoleteBuff;
  std::vector<int> initBuffIds;               // the player begins each battle with these
  std::vector<GuideBuffConfig> guideBuffIds;  // the first is for reaching level 2
  DropBuff dropBuff;

  DESCRIBED(BuffConfig)
};
