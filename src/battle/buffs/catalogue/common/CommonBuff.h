#pragma once
// The tuning of the buffs that suit every weapon.
#include "engine/base/types/Described.h"

struct NihilityConfig {
  DESCRIBED(NihilityConfig)
};

struct BeingConfig {
  float invincibleTime = 1;  // for each Nihility
  DESCRIBED(BeingConfig)
};

struct ManeuverabilityConfig {
  float speedAddFactor = 0.2f;
  DESCRIBED(ManeuverabilityConfig)
};

struct FirePowerUpgradeConfig {
  float damageAddFactor = 0.3f;
  DESCRIBED(FirePowerUpgradeConfig)
};

struct RedAlertConfig {
  float minHpAddMissFactor = 0.5f;  // without any HP left
  float maxMissAddFactor = 0.4f;
  DESCRIBED(RedAlertConfig)
};

struct AccurateConfig {
  float critRateAddFactor = 0.12f;
  DESCRIBED(AccurateConfig)
};

struct MaxHpUpConfig {
  float maxHpAddFactor = 0.35f;
  DESCRIBED(MaxHpUpConfig)
};

struct AutomaticResponseConfig {
  float missAddFactor = 0.15f;
  DESCRIBED(AutomaticResponseConfig)
};

struct CoatStrengthenConfig {
  float damageDownAddFactor = 0.12f;
  DESCRIBED(CoatStrengthenConfig)
};

struct FastReloadConfig {
  float attackSpeedAddFactor = 0.2f;
  DESCRIBED(FastReloadConfig)
};

struct CavityTraumaConfig {
  float critDamageAddFactor = 0.4f;
  DESCRIBED(CavityTraumaConfig)
};

struct MobileWarfareConfig {
  float hpAddFactor = 0.2f;
  int durationTimes = 5;  // rooms
  DESCRIBED(MobileWarfareConfig)
};

struct QuantumShieldConfig {
  float waitTime = 15;
  float actionTime = 3;
  DESCRIBED(QuantumShieldConfig)
};

struct CombatReflectionConfig {
  float atkSpeedAddFactor = 1;
  float actionTime = 2;
  DESCRIBED(CombatReflectionConfig)
};

struct CrushingBeatConfig {
  float seckillProbability = 0.3f;
  DESCRIBED(CrushingBeatConfig)
};

struct AllTerrainSkeletonConfig {
  float revertSpeedAddFactor = 0.36f;
  DESCRIBED(AllTerrainSkeletonConfig)
};

struct SprintTurbineConfig {
  int splitPointAddCount = 1;
  DESCRIBED(SprintTurbineConfig)
};

struct CureHealthConfig {
  float hpAddFactor = 0.35f;
  DESCRIBED(CureHealthConfig)
};

struct CommonBuff {
  NihilityConfig nihility;
  BeingConfig being;
  ManeuverabilityConfig maneuverability;
  FirePowerUpgradeConfig firePowerUpgrade;
  RedAlertConfig redAlert;
  AccurateConfig accurate;
  MaxHpUpConfig maxHpUp;
  AutomaticResponseConfig automaticResponse;
  CoatStrengthenConfig coatStrengthen;
  FastReloadConfig fastReload;
  CavityTraumaConfig cavityTrauma;
  MobileWarfareConfig mobileWarfare;
  QuantumShieldConfig quantumShield;
  CombatReflectionConfig combatReflection;
  CrushingBeatConfig crushingBeat;
  AllTerrainSkeletonConfig allTerrainSkeleton;
  SprintTurbineConfig sprintTurbine;
  CureHealthConfig cureHealth;

  DESCRIBED(CommonBuff)
};
