/*
 * Lists the fields of the beam buffs' settings for the engine's type descriptions, one block for
 * each struct that the header marks with DESCRIBED. The small structs come first, and the last
 * block gathers them as the members of EmissionBuff. A field added in the header needs its pointer
 * in the matching list here too, or the description does not know of it.
 */
#include "battle/buffs/catalogue/emission/EmissionBuff.h"

#include "engine/base/types/Describe.h"

DESCRIBE(PenetrateRayConfig) { type.Fields<&PenetrateRayConfig::maxThroughCount>(); }
DESCRIBE(RefractionConfig) { type.Fields<&RefractionConfig::reflexAddCount>(); }

DESCRIBE(EnergyEnhancementConfig) {
  using T = EnergyEnhancementConfig;
  type.Fields<&T::rayWidthAddFactor, &T::damageAddFactor>();
}

DESCRIBE(EnergyLevelRiseConfig) {
  using T = EnergyLevelRiseConfig;
  type.Fields<&T::standThreshold, &T::widthAddFactor, &T::damageAddFactor>();
}

DESCRIBE(EfficientConversionConfig) {
  using T = EfficientConversionConfig;
  type.Fields<&T::exStandThreshold, &T::unitStandTime, &T::unitCritAddFactor, &T::maxCritAddFactor>();
}

DESCRIBE(LongRangeStrikeConfig) {
  using T = LongRangeStrikeConfig;
  type.Fields<&T::distanceThreshold, &T::unitDamageAddFactor, &T::maxDamageAddFactor>();
}

DESCRIBE(PhotonShieldConfig) { type.Fields<&PhotonShieldConfig::time>(); }
DESCRIBE(AccurateDeliveryConfig) { type.Fields<&AccurateDeliveryConfig::repelAddFactor>(); }

DESCRIBE(EquipmentOverloadConfig) {
  using T = EquipmentOverloadConfig;
  type.Fields<&T::standThreshold, &T::rotateSpeed, &T::damageFactor>();
}

DESCRIBE(OpticksConfig) { type.Fields<&OpticksConfig::reflexAddCount>(); }

DESCRIBE(LightWaveConfig) {
  using T = LightWaveConfig;
  type.Fields<&T::checkTime, &T::radius, &T::repelFactor>();
}

// One entry for each of the eleven groups. The effect classes name the same member pointers, such
// as &EmissionBuff::refraction, to reach their own group.
DESCRIBE(EmissionBuff) {
  using T = EmissionBuff;
  type.Fields<&T::penetrateRay, &T::refraction, &T::energyEnhancement, &T::energyLevelRise, &T::efficientConversion,
              &T::longRangeStrike, &T::photonShield, &T::accurateDelivery, &T::equipmentOverload, &T::opticks,
              &T::lightWave>();
}
