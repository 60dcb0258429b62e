#pragma once
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"

class ActorAnimationData;
class ActorPartStaticData;
class ActorUnitBoneConfig;
class BuffConfig;
class ChipBuffEffectBase;
class ChipBuffEffectConfig;
class ChipConfig;
class DemoConfig;
class EffectConfig;
class GameBaseData;
class LuaConfig;
class NumberFontData;
class RedDotTreeMapData;
class SkillConfig;
class UIDotweenConfig;
class VideoSettingConfig;

namespace Morrowgate::Battle {
class BattleResCacheData;
}

// The game's configuration assets. They are only declared here: include the header of those that you use.
struct StaticDataRefs {
  engine::Shared<::ActorPartStaticData> ActorPartStaticData;
  engine::Ref<::ActorAnimationData> ActorAnimationData;
  engine::Ref<::RedDotTreeMapData> RedDotTreeMapData;
  engine::Ref<BuffConfig> BuffConfigData;
  engine::Ref<::NumberFontData> NumberFontData;
  engine::Ref<::GameBaseData> GameBaseData;
  engine::Ref<::DemoConfig> DemoConfig;
  engine::Ref<EffectConfig> EffectConfigData;
  engine::Ref<::ChipBuffEffectConfig> ChipBuffEffectConfig;
  engine::Shared<engine::Dictionary<int64_t, engine::Shared<ChipBuffEffectBase>>> MapIdToChipBuffEffectEquip;
  engine::Shared<std::vector<engine::Ref<UIDotweenConfig>>> ListUIDotweenConfig;
  engine::Ref<::SkillConfig> SkillConfig;
  engine::Ref<::ChipConfig> ChipConfig;
  engine::Ref<VideoSettingConfig> videoSettingConfig;
  engine::Ref<ActorUnitBoneConfig> actorUnitBoneConfig;
  engine::Ref<Morrowgate::Battle::BattleResCacheData> BattleResCacheConfig;

 protected:
  template <class T>
  static void DescribeRefs(engine::TypeBuilder<T>& type) {
    using R = StaticDataRefs;
    type.template Fields<&R::ActorPartStaticData, &R::ActorAnimationData, &R::RedDotTreeMapData, &R::BuffConfigData,
                         &R::NumberFontData, &R::GameBaseData, &R::DemoConfig, &R::EffectConfigData,
                         &R::ChipBuffEffectConfig, &R::MapIdToChipBuffEffectEquip, &R::ListUIDotweenConfig,
                         &R::SkillConfig, &R::ChipConfig, &R::videoSettingConfig, &R::actorUnitBoneConfig,
                         &R::BattleResCacheConfig>();
  }
};

// The one asset that names all the others. Code reaches them through StaticDataUtils.
class StaticDataRefConfig : public engine::Asset, public StaticDataRefs {
 public:
  StaticDataRefConfig();

  engine::Ref<LuaConfig> luaconfig;

  DESCRIBED(StaticDataRefConfig)
};
