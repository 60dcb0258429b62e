#pragma once
// The tuning of the buffs that a dash sets off.
#include "engine/base/types/Described.h"

struct FireSprintConfig {
  float fireWidth = 1;
  float fireDamagePercent = 100;  // of the player's attack
  float fireDamageWait = 0.5f;
  float lifeTime = 2;
  DESCRIBED(FireSprintConfig)
};

struct FireworkSprintConfig {
  int bulletCount = 9;  // with a weapon that fires one at a time
  float damageRate = 0.25f;
  DESCRIBED(FireworkSprintConfig)
};

struct GhostSprintConfig {
  float moveSpeedAddFactor = 0.5f;
  float missRateAddFacor = 0.5f;
  float time = 2;
  DESCRIBED(GhostSprintConfig)
};

struct GravityTrapConfig {
  float trapRange = 1;
  float lifeTime = 2;
  float speedDownFactor = 0.5f;
  DESCRIBED(GravityTrapConfig)
};

struct QuickChamberConfig {
  float attackSpeedAddFactor = 0.5f;
  float time = 2;
  DESCRIBED(QuickChamberConfig)
};

struct BoundaryBeyondConfig {
  float attackRangeAddFactor = 0.5f;
  float time = 2;
  DESCRIBED(BoundaryBeyondConfig)
};

struct QuickDeliveryConfig {
  float range = 4;
  float repelFactor = 4;  // times the weapon's force
  float damageFactor = 1;
  DESCRIBED(QuickDeliveryConfig)
};

struct SprintBuff {
  FireSprintConfig fireSprint;
  FireworkSprintConfig fireworkSprint;
  GhostSprintConfig ghostSprint;
  GravityTrapConfig gravityTrap;
  QuickChamberConfig quickChamber;
  BoundaryBeyondConfig boundaryBeyond;
  QuickDeliveryConfig quickDelivery;

  DESCRIBED(SprintBuff)
};
