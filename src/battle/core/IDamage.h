#pragma once
#include <string>

#include "battle/core/BattleEnums.h"

// What the receiver of a hit reads from the thing that hit it.
class IDamage {
 public:
  virtual ~IDamage() = default;

  // The ID of the actor that caused the damage.
  virtual int GetSourceId() const = 0;
  // Named apart from the GetDamage and SetDamage of the weapon systems, some of which are both.
  virtual int GetHitDamage() const = 0;
  virtual void SetHitDamage(int damage) = 0;
  // A chance in 0..1.
  virtual float GetCritRate() const = 0;
  // The source's name in the statistics.
  virtual std::string GetDmgName() const = 0;
  virtual void SetDmgName(std::string name) = 0;
  virtual AttackType GetAttackType() const = 0;

  DESCRIBED(IDamage)
};
