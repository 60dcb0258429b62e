#pragma once
#include "framework/core/Singleton.h"

// Works state codes out from the server's record, whenever someone asks; without a record, nothing happens. Those of
// signing in and of the missions are in RewardDots.h.
class StateCodeUpdateSystem : public Singleton<StateCodeUpdateSystem> {
 public:
  static void UpdateChipMainSlotAccessable();
  static void UpdateChallengeAccessable();
  static void UpdateMainChapterRewardAvailable();
  static void UpdateMainSlotInstallable();
  static void UpdateChipUpgradeable();
  static void UpdateOverflowAvailable();
  static void UpdatePlayerBagItemUseable();
  static void UpdateChallengeEndlessRewardLevelAvailable();

  DESCRIBED(StateCodeUpdateSystem)
};
