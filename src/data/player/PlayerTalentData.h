#pragma once
#include "engine/base/types/Described.h"

DESCRIBED_ENUM(TalentType, HP, DEF, SPD, ATK, CRI, CRIRATE, FIRERATE, DEFRATE, HPCURE);

// The player's points in each talent.
struct PlayerTalentData {
  int HP = 0, ATK = 0, DEF = 0, SPD = 0, CRI = 0, CRIRate = 0, AtkRate = 0, DEFRate = 0, HPCure = 0;

  // -1 for a number that is no talent.
  int GetTalentByType(TalentType type) const;

  DESCRIBED(PlayerTalentData)
};
