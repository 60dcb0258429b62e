#pragma once
#include "data/design/TableNames.h"
#include "data/kelvo/KelvoDatabase.h"

namespace Vantrel::Data {

// The design database, "CLIENT.klv". Its tables are only declared here: include the header of those that you use.
class VantrelData : public Ashgrove::Data::Core::Kelvo::KelvoDatabase {
  // Makes a table through its description.
  struct Made {
    template <class T>
    operator engine::Shared<T>() const {
      return std::static_pointer_cast<T>(engine::TypeOf<T>().NewShared());
    }
  };
  template <class T>
  using Held = const engine::Shared<T>;

 public:
  VantrelData();
  ~VantrelData() override;

  Held<Table::ChipTable> ChipDatas = Made();
  Held<Table::ChipSlotTable> ChipSlotDatas = Made();
  Held<Table::ChipStarTable> ChipStarDatas = Made();
  Held<Table::ChipPuzzleTable> ChipPuzzleDatas = Made();
  Held<Table::ChipFusionTable> ChipFusionDatas = Made();
  Held<Table::ChipExchangeTable> ChipExchangeConfig = Made();
  Held<Table::InsideGrowExpTable> InsideGrowExps = Made();
  Held<Table::BuffBaseTable> BuffBaseConfig = Made();
  Held<Table::BuffOutSideTable> BuffOutSideConfig = Made();
  Held<Table::BuffWeightTableA> BuffWeightAConfig = Made();
  Held<Table::BuffWeightTableWPChallenge> BuffWeightTableWPChallenge = Made();
  Held<Table::BuffWeightTableAttack> BuffWeightAttackConfig = Made();
  Held<Table::BuffWeightTableHeal> BuffWeightHealConfig = Made();
  Held<Table::ArmorTable> ArmorConfig = Made();
  Held<Table::WeapomTable> WeaponConfig = Made();
  Held<Table::ResourceTable> ResourceConfig = Made();
  Held<Table::MasteryTable> MasteryConfig = Made();
  Held<Table::ItemTable> ItemConfig = Made();
  Held<Table::ItemSkipTable> ItemSkipConfig = Made();
  Held<Table::ChestFragmentsTable> ChestFragmentsConfig = Made();
  Held<Table::PropTypeTable> PropTypeConfig = Made();
  Held<Table::InitPropTable> InitPropConfig = Made();
  Held<Table::ChapterTable> ChapterConfig = Made();
  Held<Table::LevelTable> LevelConfig = Made();
  Held<Table::MonsterTable> MonsterConfig = Made();
  Held<Table::LevelOrderTable> LevelOrderConfig = Made();
  Held<Table::WeaponUpTable> WeaponUpConfig = Made();
  Held<Table::SkillTable> SkillConfig = Made();
  Held<Table::WeaponSkillTable> WeaponSkillConfig = Made();
  Held<Table::WeaponStarTable> WeaponStarConfig = Made();
  Held<Table::WeaponStarReqLevelTable> WeaponStarReqLevelConfig = Made();
  Held<Table::WeaponFragmentsTable> WeaponFragmentsConfig = Made();
  Held<Table::ChipFragmentsTable> ChipFragmentsConfig = Made();
  Held<Table::ArmorReformExpendTable> ArmorReformExpendConfig = Made();
  Held<Table::ArmorSubPropTable> ArmorSubPropConfig = Made();
  Held<Table::ArmorTuningExpendTable> ArmorTuningExpendConfig = Made();
  Held<Table::ArmorDecomposeTable> ArmorDecomposeConfig = Made();
  Held<Table::ArmorMainPropertyTable> ArmorMainPropertyConfig = Made();
  Held<Table::ArmorGradeTable> ArmorGradeConfig = Made();
  Held<Table::ArmorQualityTable> ArmorQualityConfig = Made();
  Held<Table::SystemOpenTable> SystemOpenConfig = Made();
  Held<Table::VoucherCostTable> VoucherCostConfig = Made();
  Held<Table::TaskTable> TaskConfig = Made();
  Held<Table::RandNameTable> RandNameTable = Made();
  Held<Table::TaskPointRewardTable> taskPointRewardConfig = Made();
  Held<Table::SignRewardTable> signRewardConfig = Made();
  Held<Table::LocalizationTable> LocalizationConfig = Made();
  Held<Table::LotteryPreviewTable> LotteryPreviewConfig = Made();
  Held<Table::LotteryWeightTable> LotteryWeightConfig = Made();
  Held<Table::RewardGroupTable> RewardGroupConfig = Made();
  Held<Table::RewardWeightTable> RewardWeightConfig = Made();
  Held<Table::ShopTable> ShopConfig = Made();
  Held<Table::ShopTimeTable> ShopTimeConfig = Made();
  Held<Table::TimeTable> TimeConfig = Made();
  Held<Table::BusinessModTable> BusinessModConfig = Made();
  Held<Table::ChallengeGroupTable> ChallengeGroupConfig = Made();
  Held<Table::ChallengeTable> ChallengeConfig = Made();
  Held<Table::WeaponPuzzleLevelOrederTable> WeaponPuzzleLevelOrederConfig = Made();
  Held<Table::WeaponPuzzleLevelTable> WeaponPuzzleLevelConfig = Made();
  Held<Table::WeaponPuzzleDiffTable> WeaponPuzzleDiffConfig = Made();
  Held<Table::WeaponFragmentDungeonTable> WeaponFragmentDungeonConfig = Made();
  Held<Table::EndlessModeConfigTable> EndlessModeConfig = Made();
  Held<Table::EndlessLevelConfigTable> EndlessLevelConfig = Made();
  Held<Table::EndlessLevelOrderTable> EndlessLevelOrderConfig = Made();
  Held<Table::EndlessBonusRankTable> EndlessBonusRankConfig = Made();
  Held<Table::EndlessSkipLevelTable> EndlessSkipLevelConfig = Made();
  Held<Table::NightmareBossDifficultTable> NightmareBossDifficultConfig = Made();
  Held<Table::NightmareBossLevelTable> NightmareBossLevelConfig = Made();
  Held<Table::NightmareBossLevelOrderTable> NightmareBossLevelOrderConfig = Made();
  Held<Table::NightmareBossBattlePhaseTable> NightmareBossBattlePhaseConfig = Made();
  Held<Table::NightmareBossRankRewardTable> NightmareBossRankRewardConfig = Made();
  Held<Table::NightmareBossBattleBeforeExpTable> NightmareBossBattleBeforeExpConfig = Made();
  Held<Table::ArmorResonanceTable> ArmorResonanceConfig = Made();
  Held<Table::EquipResonanceTable> EquipResonanceConfig = Made();
  Held<Table::GuideTotalTable> GuideTotalConfig = Made();
  Held<Table::GuideStepTable> GuideStepConfig = Made();
  Held<Table::GameConfigTable> GameConfig = Made();
  Held<Table::RoleChargingTable> RoleRechargingConfig = Made();
  Held<Table::RoleTechnologyTable> RoleTechnologyConfig = Made();
  Held<Table::RoleTechnologyCosumeTable> RoleTechnologyCosumeConfig = Made();

  DESCRIBED(VantrelData)
};

}  // namespace Vantrel::Data
