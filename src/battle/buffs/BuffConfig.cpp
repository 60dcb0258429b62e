/*
 * Describes the fields of the buffs' tuning asset and its nested structures to the type system; a
 * new field must be listed here to be part of that description.
 */
#include "battle/buffs/BuffConfig.h"

#include "engine/base/types/Describe.h"

DESCRIBE(WorkBenchConfig) {}
DESCRIBE(DropBuff) { type.Fields<&DropBuff::workBench>(); }
DESCRIBE(GuideBuffConfig) { type.Fields<&GuideBuffConfig::guideBuffIds>(); }

DESCRIBE(BuffConfig) {
  using T = BuffConfig;
  type.Inherits<engine::Asset>()
      .Fields<&T::commonBuff, &T::sprintBuff, &T::rifleBuff, &T::emissionBuff, &T::artilleryBuff, &T::obsoleteBuff,
              &T::initBuffIds, &T::guideBuffIds, &T::dropBuff>();
}
