#include "battle/buffs/catalogue/sprint/SprintBuff.h"

#include "engine/base/types/Describe.h"

DESCRIBE(FireSprintConfig) {
  using T = FireSprintConfig;
  type.Fields<&T::fireWidth, &T::fireDamagePercent, &T::fireDamageWait, &T::lifeTime>();
}

DESCRIBE(FireworkSprintConfig) {
  using T = FireworkSprintConfig;
  type.Fields<&T::bulletCount, &T::damageRate>();
}

DESCRIBE(GhostSprintConfig) {
  using T = GhostSprintConfig;
  type.Fields<&T::moveSpeedAddFactor, &T::missRateAddFacor, &T::time>();
}

DESCRIBE(GravityTrapConfig) {
  using T = GravityTrapConfig;
  type.Fields<&T::trapRange, &T::lifeTime, &T::speedDownFactor>();
}

DESCRIBE(QuickChamberConfig) {
  using T = QuickChamberConfig;
  type.Fields<&T::attackSpeedAddFactor, &T::time>();
}

DESCRIBE(BoundaryBeyondConfig) {
  using T = BoundaryBeyondConfig;
  type.Fields<&T::attackRangeAddFactor, &T::time>();
}

DESCRIBE(QuickDeliveryConfig) {
  using T = QuickDeliveryConfig;
  type.Fields<&T::range, &T::repelFactor, &T::damageFactor>();
}

DESCRIBE(SprintBuff) {
  using T = SprintBuff;
  type.Fields<&T::fireSprint, &T::fireworkSprint, &T::ghostSprint, &T::gravityTrap, &T::quickChamber,
              &T::boundaryBeyond, &T::quickDelivery>();
}
