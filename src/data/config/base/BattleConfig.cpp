#include "data/config/base/BattleConfig.h"

#include "engine/base/types/Describe.h"

namespace {

// The second name of a stored field.
template <class Config, float Config::*Field>
struct Alias {
  static float Get(const Config& config) { return config.*Field; }
  static void Set(Config& config, float value) { config.*Field = value; }
};

}  // namespace

DESCRIBE(DynamicRangeDetectorConfig) {
  using T = DynamicRangeDetectorConfig;
  using Angle = Alias<T, &T::_DetectAngle>;
  using Reach = Alias<T, &T::_DetectMaxDistance>;
  type.Fields<&T::_Name, &T::_DetectAngle, &T::_DetectMinDistance, &T::_DetectMaxDistance, &T::_DetectHeight,
              &T::_DetectLOD, &T::_DetectLODUp>()
      .Property<&Angle::Get, &Angle::Set>("DetectAngle")
      .Property<&Reach::Get, &Reach::Set>("DetectMaxDistance");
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
              &T::nightMareBossMenuPosConfig, &T::bossDropHpFoctor, &T::bossDropProFoctor>()
      .Property<&Alias<T, &T::_MapBoundDeadZoneDistance>::Get>("MapBoundDeadZoneDistance");
}

DESCRIBE(DropItemConfig) { type.Fields<&DropItemConfig::bloodBagAddFactor>(); }

DESCRIBE(DropStaticData) { type.Fields<&DropStaticData::config>(); }
