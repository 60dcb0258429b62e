#include "battle/buffs/catalogue/common/CommonBuff.h"

#include "engine/base/types/Describe.h"

DESCRIBE(NihilityConfig) {}
DESCRIBE(BeingConfig) { type.Fields<&BeingConfig::invincibleTime>(); }
DESCRIBE(ManeuverabilityConfig) { type.Fields<&ManeuverabilityConfig::speedAddFactor>(); }
DESCRIBE(FirePowerUpgradeConfig) { type.Fields<&FirePowerUpgradeConfig::damageAddFactor>(); }

DESCRIBE(RedAlertConfig) {
  using T = RedAlertConfig;
  type.Fields<&T::minHpAddMissFactor, &T::maxMissAddFactor>();
}

DESCRIBE(AccurateConfig) { type.Fields<&AccurateConfig::critRateAddFactor>(); }
DESCRIBE(MaxHpUpConfig) { type.Fields<&MaxHpUpConfig::maxHpAddFactor>(); }
DESCRIBE(AutomaticResponseConfig) { type.Fields<&AutomaticResponseConfig::missAddFactor>(); }
DESCRIBE(CoatStrengthenConfig) { type.Fields<&CoatStrengthenConfig::damageDownAddFactor>(); }
DESCRIBE(FastReloadConfig) { type.Fields<&FastReloadConfig::attackSpeedAddFactor>(); }
DESCRIBE(CavityTraumaConfig) { type.Fields<&CavityTraumaConfig::critDamageAddFactor>(); }

DESCRIBE(MobileWarfareConfig) {
  using T = MobileWarfareConfig;
  type.Fields<&T::hpAddFactor, &T::durationTimes>();
}

DESCRIBE(QuantumShieldConfig) {
  using T = QuantumShieldConfig;
  type.Fields<&T::waitTime, &T::actionTime>();
}

DESCRIBE(CombatReflectionConfig) {
  using T = CombatReflectionConfig;
  type.Fields<&T::atkSpeedAddFactor, &T::actionTime>();
}

DESCRIBE(CrushingBeatConfig) { type.Fields<&CrushingBeatConfig::seckillProbability>(); }
DESCRIBE(AllTerrainSkeletonConfig) { type.Fields<&AllTerrainSkeletonConfig::revertSpeedAddFactor>(); }
DESCRIBE(SprintTurbineConfig) { type.Fields<&SprintTurbineConfig::splitPointAddCount>(); }
DESCRIBE(CureHealthConfig) { type.Fields<&CureHealthConfig::hpAddFactor>(); }

DESCRIBE(CommonBuff) {
  using T = CommonBuff;
  type.Fields<&T::nihility, &T::being, &T::maneuverability, &T::firePowerUpgrade, &T::redAlert, &T::accurate,
              &T::maxHpUp, &T::automaticResponse, &T::coatStrengthen, &T::fastReload, &T::cavityTrauma,
              &T::mobileWarfare, &T::quantumShield, &T::combatReflection, &T::crushingBeat, &T::allTerrainSkeleton,
              &T::sprintTurbine, &T::cureHealth>();
}
