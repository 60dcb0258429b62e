/*
 * Lists the fields of the older buffs' settings for the engine's type descriptions. Each block
 * names the struct's text name first and then its numbers, and the last block gathers the structs
 * as the members of ObsoleteBuff. The blocks hold no values; the defaults stand in the header. A
 * field added there must be added to its list here as well, or the description does not cover it.
 */
#include "battle/buffs/catalogue/obsolete/ObsoleteBuff.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/SceneObject.h"

DESCRIBE(DynaminConfig) {
  using T = DynaminConfig;
  type.Fields<&T::name, &T::speedAddFactor>();
}

DESCRIBE(DioptricConfig) {
  using T = DioptricConfig;
  type.Fields<&T::name, &T::reflexAddCount>();
}

// The three numbers belong together: Consecutive applies them in one go when it is added and gives
// them back together.
DESCRIBE(ConsecutiveConfig) {
  using T = ConsecutiveConfig;
  type.Fields<&T::name, &T::damageRemoveFactor, &T::atkRateRemoveFactor, &T::consecutiveAddCount>();
}

DESCRIBE(FixConfig) {
  using T = FixConfig;
  type.Fields<&T::name, &T::hpAddFactor>();
}

DESCRIBE(FormalJusticeConfig) {
  using T = FormalJusticeConfig;
  type.Fields<&T::name, &T::bulletSizeAddFactor, &T::attackAddFactor>();
}

DESCRIBE(MitosisConfig) {
  using T = MitosisConfig;
  type.Fields<&T::name, &T::weaponDamageDown, &T::addScatteringAngle, &T::addBulletCount>();
}

DESCRIBE(GammaRayConfig) {
  using T = GammaRayConfig;
  type.Fields<&T::name, &T::damageRemoveFactor, &T::maxThroughCount>();
}

DESCRIBE(TrackingConfig) {
  using T = TrackingConfig;
  type.Fields<&T::name, &T::addAngelSpeed>();
}

DESCRIBE(BulletSpeedConfig) {
  using T = BulletSpeedConfig;
  type.Fields<&T::name, &T::initSpeedAddFactor, &T::accelerationAddFactor>();
}

DESCRIBE(ViolenceConfig) {
  using T = ViolenceConfig;
  type.Fields<&T::name, &T::attackAddFactor>();
}

DESCRIBE(FastQuickConfig) {
  using T = FastQuickConfig;
  type.Fields<&T::name, &T::shootDurRemoveFactor>();
}

DESCRIBE(RobustConfig) {
  using T = RobustConfig;
  type.Fields<&T::name, &T::maxHpAddFactor>();
}

DESCRIBE(KnockbackConfig) {
  using T = KnockbackConfig;
  type.Fields<&T::name, &T::addKnockbackDistance>();
}

// This factor and the one of SympatheticExcitementConfig are multiplied by the amount that
// WoundBuff passes to Give; they are not bonuses by themselves.
DESCRIBE(StressResponseConfig) {
  using T = StressResponseConfig;
  type.Fields<&T::name, &T::minHpAddWeaponDamageFactor>();
}

DESCRIBE(SympatheticExcitementConfig) {
  using T = SympatheticExcitementConfig;
  type.Fields<&T::name, &T::minHpAddMissFactor>();
}

// Two different measures: a share for the healing, and the seconds during which further hits do
// not heal.
DESCRIBE(ReuptakeConfig) {
  using T = ReuptakeConfig;
  type.Fields<&T::name, &T::hitEnemyAddHpFactor, &T::limitTime>();
}

// The time limits how long a charge waits to be fired. The other three are applied to every weapon
// at once and undone together.
DESCRIBE(FlashChargeConfig) {
  using T = FlashChargeConfig;
  type.Fields<&T::name, &T::time, &T::bulletSizeAddFactor, &T::throughAddCount, &T::angleRangeDownFactor>();
}

// The effect is the one field in these settings that refers to a scene object. The header merely
// declares that type, and the include above brings in its definition.
DESCRIBE(EmergencyAvoidanceConfig) {
  using T = EmergencyAvoidanceConfig;
  type.Fields<&T::name, &T::time, &T::moveSpeedAddFactor, &T::missAddFactor, &T::effect>();
}

DESCRIBE(SaturationShotConfig) {
  using T = SaturationShotConfig;
  type.Fields<&T::name, &T::time, &T::bulletAddCount, &T::angleRangeAddCount>();
}

DESCRIBE(TargetedAttackConfig) {
  using T = TargetedAttackConfig;
  type.Fields<&T::name, &T::time, &T::bulletSpeedAddFactor, &T::bulletAccelerationAddFactor,
              &T::bulletPalstanceAddCount>();
}

DESCRIBE(AutomationConfig) {
  using T = AutomationConfig;
  type.Fields<&T::name, &T::consecutiveWeightAddFactor>();
}

// Scales the offer weight of the buff with ID 1, which is Dioptric.
DESCRIBE(GeometryConfig) {
  using T = GeometryConfig;
  type.Fields<&T::name, &T::dioptricWeightAddFactor>();
}

DESCRIBE(CalcinosisCutisConfig) {
  using T = CalcinosisCutisConfig;
  type.Fields<&T::name, &T::damageDownFactor>();
}

DESCRIBE(GlassCannonConfig) {
  using T = GlassCannonConfig;
  type.Fields<&T::name, &T::hpDownFactor, &T::shootDurAddFactor, &T::consecutiveDurAddFactor, &T::damageAddFactor>();
}

DESCRIBE(DefragmentationConfig) {
  using T = DefragmentationConfig;
  type.Fields<&T::name, &T::hpAddFactor>();
}

DESCRIBE(OverflowConfig) {
  using T = OverflowConfig;
  type.Fields<&T::name, &T::probability, &T::expAdd>();
}

DESCRIBE(WallBreakerConfig) {
  using T = WallBreakerConfig;
  type.Fields<&T::name, &T::critRateAddFactor, &T::moveSpeedAddFactor, &T::time>();
}

DESCRIBE(RetrievalConfig) {
  using T = RetrievalConfig;
  type.Fields<&T::name, &T::missileCount, &T::damageFactor>();
}

// One entry for each of the 28 groups. The effect classes use the same member pointers as template
// arguments, so renaming a member means changing it here, in the header and in its effect.
DESCRIBE(ObsoleteBuff) {
  using T = ObsoleteBuff;
  type.Fields<&T::dynamin, &T::dioptric, &T::consecutive, &T::fix, &T::formalJustice, &T::mitosis, &T::gammaRay,
              &T::tracking, &T::bulletSpeed, &T::violence, &T::fastQuick, &T::robust, &T::knockback, &T::stressResponse,
              &T::sympatheticExcitement, &T::reuptake, &T::flashCharge, &T::emergencyAvoidance, &T::saturationShot,
              &T::targetedAttack, &T::automation, &T::geometry, &T::calcinosisCutis, &T::glassCannon,
              &T::defragmentation, &T::overflow, &T::wallBreaker, &T::retrieval>();
}
