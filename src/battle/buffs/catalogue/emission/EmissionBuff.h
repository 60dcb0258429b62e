/*
 * Holds the default numbers of the beam's buffs, one small struct for each buff, gathered in
 * EmissionBuff. An effect class names its member of EmissionBuff as a template argument and reads
 * it through Tuning(). The numbers are amounts, waits and caps; the effects decide when they
 * apply.
 */
#pragma once
// The tuning of the beam's buffs.
#include "engine/base/types/Described.h"

struct PenetrateRayConfig {
  int maxThroughCount = 3;
  DESCRIBED(PenetrateRayConfig)
};

struct RefractionConfig {
  int reflexAddCount = 2;
  DESCRIBED(RefractionConfig)
};

struct EnergyEnhancementConfig {
  float rayWidthAddFactor = 1;
  float damageAddFactor = 0.3f;
  DESCRIBED(EnergyEnhancementConfig)
};

struct EnergyLevelRiseConfig {
  float standThreshold = 1;
  float widthAddFactor = 0.3f;
  float damageAddFactor = 0.5f;
  DESCRIBED(EnergyLevelRiseConfig)
};

struct EfficientConversionConfig {
  float exStandThreshold = 1;
  // After exStandThreshold seconds, each further unitStandTime adds unitCritAddFactor up to the
  // cap. With these defaults that takes about 30 steps of 0.02, or some 3 seconds.
  float unitStandTime = 0.1f;
  float unitCritAddFactor = 0.02f;
  float maxCritAddFactor = 0.6f;
  DESCRIBED(EfficientConversionConfig)
};

struct LongRangeStrikeConfig {
  // A distance of 8.7 is 3 whole units beyond this and gives 0.3. The cap of 1.5 is reached 15
  // units beyond, at a distance of 20.
  int distanceThreshold = 5;
  float unitDamageAddFactor = 0.1f;  // for each whole unit beyond it
  float maxDamageAddFactor = 1.5f;
  DESCRIBED(LongRangeStrikeConfig)
};

struct PhotonShieldConfig {
  float time = 5;
  DESCRIBED(PhotonShieldConfig)
};

struct AccurateDeliveryConfig {
  float repelAddFactor = 2;
  DESCRIBED(AccurateDeliveryConfig)
};

struct EquipmentOverloadConfig {
  float standThreshold = 2;
  float rotateSpeed = 1;  // turns a second
  float damageFactor = 0.2f;
  DESCRIBED(EquipmentOverloadConfig)
};

struct OpticksConfig {
  int reflexAddCount = 4;
  DESCRIBED(OpticksConfig)
};

struct LightWaveConfig {
  float checkTime = 3;
  float radius = 6;
  float repelFactor = 4;  // times the weapon's force
  DESCRIBED(LightWaveConfig)
};

struct EmissionBuff {
  PenetrateRayConfig penetrateRay;
  RefractionConfig refraction;
  EnergyEnhancementConfig energyEnhancement;
  EnergyLevelRiseConfig energyLevelRise;
  EfficientConversionConfig efficientConversion;
  LongRangeStrikeConfig longRangeStrike;
  PhotonShieldConfig photonShield;
  AccurateDeliveryConfig accurateDelivery;
  EquipmentOverloadConfig equipmentOverload;
  OpticksConfig opticks;
  LightWaveConfig lightWave;

  DESCRIBED(EmissionBuff)
};
