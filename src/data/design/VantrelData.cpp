#include "data/design/VantrelData.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data {

using namespace Ashgrove::Data::Core;

VantrelData::VantrelData() { GetDataModel(); }

VantrelData::~VantrelData() = default;

DESCRIBE(VantrelData) {
  using D = VantrelData;
  type.Inherits<KelvoDatabase>()
      .Attribute(DatabaseAttribute{DataPathType::LocalDataPath, "CLIENT.klv"})
      .State<
          &D::ChipDatas, &D::ChipSlotDatas, &D::ChipStarDatas, &D::ChipPuzzleDatas, &D::ChipFusionDatas,
          &D::ChipExchangeConfig, &D::InsideGrowExps, &D::BuffBaseConfig, &D::BuffOutSideConfig, &D::BuffWeightAConfig,
          &D::BuffWeightTableWPChallenge, &D::BuffWeightAttackConfig, &D::BuffWeightHealConfig, &D::ArmorConfig,
          &D::WeaponConfig, &D::ResourceConfig, &D::MasteryConfig, &D::ItemConfig, &D::ItemSkipConfig,
          &D::ChestFragmentsConfig, &D::PropTypeConfig, &D::InitPropConfig, &D::ChapterConfig, &D::LevelConfig,
          &D::MonsterConfig, &D::LevelOrderConfig, &D::WeaponUpConfig, &D::SkillConfig, &D::WeaponSkillConfig,
          &D::WeaponStarConfig, &D::WeaponStarReqLevelConfig, &D::WeaponFragmentsConfig, &D::ChipFragmentsConfig,
          &D::ArmorReformExpendConfig, &D::ArmorSubPropConfig, &D::ArmorTuningExpendConfig, &D::ArmorDecomposeConfig,
          &D::ArmorMainPropertyConfig, &D::ArmorGradeConfig, &D::ArmorQualityConfig, &D::SystemOpenConfig,
          &D::VoucherCostConfig, &D::TaskConfig, &D::RandNameTable, &D::taskPointRewardConfig, &D::signRewardConfig,
          &D::LocalizationConfig, &D::LotteryPreviewConfig, &D::LotteryWeightConfig, &D::RewardGroupConfig,
          &D::RewardWeightConfig, &D::ShopConfig, &D::ShopTimeConfig, &D::TimeConfig, &D::BusinessModConfig,
          &D::ChallengeGroupConfig, &D::ChallengeConfig, &D::WeaponPuzzleLevelOrederConfig, &D::WeaponPuzzleLevelConfig,
          &D::WeaponPuzzleDiffConfig, &D::WeaponFragmentDungeonConfig, &D::EndlessModeConfig, &D::EndlessLevelConfig,
          &D::EndlessLevelOrderConfig, &D::EndlessBonusRankConfig, &D::EndlessSkipLevelConfig,
          &D::NightmareBossDifficultConfig, &D::NightmareBossLevelConfig, &D::NightmareBossLevelOrderConfig,
          &D::NightmareBossBattlePhaseConfig, &D::NightmareBossRankRewardConfig, &D::NightmareBossBattleBeforeExpConfig,
          &D::ArmorResonanceConfig, &D::EquipResonanceConfig, &D::GuideTotalConfig, &D::GuideStepConfig, &D::GameConfig,
          &D::RoleRechargingConfig, &D::RoleTechnologyConfig, &D::RoleTechnologyCosumeConfig>();
}

}  // namespace Vantrel::Data
