#pragma once
#include "battle/core/BattleEnums.h"

// A component that fires.
class IFireOption {
 public:
  virtual ~IFireOption() = default;

  // On behalf of the actor with that ID; the attack type travels with every hit.
  virtual void FireBegin(int creatorID, AttackType attackType) = 0;
  virtual void FireShut() = 0;

  DESCRIBED(IFireOption)
};
