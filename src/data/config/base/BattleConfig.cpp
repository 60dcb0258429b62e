#include "data/config/base/BattleConfig.h"

#include "engine/base/types/Describe.h"

DESCRIBE(DynamicRangeDetectorConfig) {
  using T = DynamicRangeDetectorConfig;
  type.Fields<&T::_Name, &T::_DetectAngle, &T::_DetectMinDistance, &T::_DetectMaxDistance, &T::_DetectHeight,
              &T::_DetectLOD, &T::_DetectLODUp>();
}

DESCRIBE(SprintConfig) {
  using T = SprintConfig;
  type.Fields<&T::_CurveObject, &T::_RollDistance, &T::_RollTime>();
}

DESCRIBE(NightMareBossMenuPosConfig) {
  using T = NightMareBossMenuPosConfig;
  type.Fields<&T::Name, &T::trans, &T::animName>();
}

DESCRIBE(BattleConfig) {
  using T = BattleConfig;
  type.Fields<&T::_DelayLvUpEvent, &T::UpLevelRecover, &T::activeSkillPreTime, &T::_MapBoundDeadZoneDistance,
              &T::BossDungeonTime, &T::BossDungeonWaitTime, &T::bulletProtect, &T::bulletRecycleRange,
              &T::reflexForctor, &T::reflexMaxForctor, &T::_DynamicRangeDetectorConfigList, &T::SprintConfig,
              &T::nightMareBossMenuPosConfig, &T::bossDropHpFoctor, &T::bossDropProFoctor>();
}

DESCRIBE(DropItemConfig) { type.Fields<&DropItemConfig::bloodBagAddFactor>(); }

DESCRIBE(DropStaticData) { type.Fields<&DropStaticData::config>(); }
