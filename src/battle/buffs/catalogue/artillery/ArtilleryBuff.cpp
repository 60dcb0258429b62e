#include "battle/buffs/catalogue/artillery/ArtilleryBuff.h"

#include "engine/base/types/Describe.h"

DESCRIBE(HeavyMissileConfig) { type.Fields<&HeavyMissileConfig::explosionRangeAddFactor>(); }

DESCRIBE(SuperHeavyMissileConfig) {
  using T = SuperHeavyMissileConfig;
  type.Fields<&T::explosionRangeAddFactor, &T::damageAddFactor>();
}

DESCRIBE(MissileDynamicsConfig) {
  using T = MissileDynamicsConfig;
  type.Fields<&T::cannonballSpeedAddFactor, &T::damageAddFactor>();
}

DESCRIBE(BallisticCalibrationConfig) {
  using T = BallisticCalibrationConfig;
  type.Fields<&T::speedAddOneFactor, &T::speedAddLoopFactor, &T::damageAddLoopFactor, &T::maxLoopSpeedFactor,
              &T::maxLoopDamageFactor>();
}

DESCRIBE(PressBombConfig) {
  using T = PressBombConfig;
  type.Fields<&T::randomValue, &T::staticTime>();
}

DESCRIBE(FragmentStrikeConfig) {
  using T = FragmentStrikeConfig;
  type.Fields<&T::damageFactor, &T::count>();
}

DESCRIBE(EquivalentRiseConfig) {
  using T = EquivalentRiseConfig;
  type.Fields<&T::shootRangeDownValue, &T::damageAddFactor>();
}

DESCRIBE(BounceMissileConfig) {
  using T = BounceMissileConfig;
  type.Fields<&T::speedAddFactor, &T::count, &T::damageFactor>();
}

DESCRIBE(TridentConfig) { type.Fields<&TridentConfig::angle>(); }

DESCRIBE(GravityMissilesConfig) {
  using T = GravityMissilesConfig;
  type.Fields<&T::time, &T::speed>();
}

DESCRIBE(BlackStarMissilesConfig) {
  using T = BlackStarMissilesConfig;
  type.Fields<&T::time, &T::speed, &T::damageDur, &T::damageFactor>();
}

DESCRIBE(BunkerShotConfig) { type.Fields<&BunkerShotConfig::atkSpeedAddFactor>(); }

DESCRIBE(ArtilleryBuff) {
  using T = ArtilleryBuff;
  type.Fields<&T::heavyMissile, &T::superHeavyMissile, &T::missileDynamics, &T::ballisticCalibration, &T::pressBomb,
              &T::fragmentStrike, &T::equivalentRise, &T::bounceMissile, &T::trident, &T::gravityMissiles,
              &T::blackStarMissiles, &T::bunkerShot>();
}
