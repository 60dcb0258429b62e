#include "battle/buffs/catalogue/rifle/RifleBuff.h"

#include "engine/base/types/Describe.h"

DESCRIBE(CountRange) {
  using T = CountRange;
  type.Fields<&T::x, &T::y>();
}

DESCRIBE(SplitShootConfig) {
  using T = SplitShootConfig;
  type.Fields<&T::addBulletCount, &T::addScatteringAngle, &T::damageDownFactor>();
}

DESCRIBE(JumpEggConfig) {
  using T = JumpEggConfig;
  type.Fields<&T::reflexAddCount, &T::bulletSpeedAddFactor>();
}

DESCRIBE(SmartBulletConfig) { type.Fields<&SmartBulletConfig::addAngelSpeed>(); }
DESCRIBE(GuideMarkConfig) { type.Fields<&GuideMarkConfig::damageFactor>(); }

DESCRIBE(MissileEnhanceConfig) {
  using T = MissileEnhanceConfig;
  type.Fields<&T::damageFactor, &T::critRateFactor>();
}

DESCRIBE(StableDeviceConfig) {
  using T = StableDeviceConfig;
  type.Fields<&T::atkRangeAddFactor, &T::accuracyAddFactor>();
}

DESCRIBE(ExcessDeviceConfig) { type.Fields<&ExcessDeviceConfig::repeatDurDownFactor>(); }
DESCRIBE(EjectionBulletsConfig) { type.Fields<&EjectionBulletsConfig::ejectAddCount>(); }

DESCRIBE(DoubleEjectionConfig) {
  using T = DoubleEjectionConfig;
  type.Fields<&T::ejectAddCount, &T::rangeAddValue>();
}

DESCRIBE(MultipleEjectionConfig) {
  using T = MultipleEjectionConfig;
  type.Fields<&T::ejectAddCount, &T::randomEjectAddRange>();
}

DESCRIBE(MultipleMissilesConfig) {
  using T = MultipleMissilesConfig;
  type.Fields<&T::count, &T::damageFactor>();
}

DESCRIBE(FireSuppressionConfig) {
  using T = FireSuppressionConfig;
  type.Fields<&T::time, &T::atkSpeedAddFactor, &T::bulletSpeedAddFactor>();
}

DESCRIBE(MultiScatteringConfig) {
  using T = MultiScatteringConfig;
  type.Fields<&T::addBulletCount, &T::addScatteringAngle, &T::damageChangeFactor>();
}

DESCRIBE(RifleBuff) {
  using T = RifleBuff;
  type.Fields<&T::splitShoot, &T::jumpEgg, &T::smartBullet, &T::guideMark, &T::missileEnhance, &T::stableDevice,
              &T::excessDevice, &T::ejectionBullets, &T::doubleEjection, &T::multipleEjection, &T::multipleMissiles,
              &T::fireSuppression, &T::multiScattering>();
}
