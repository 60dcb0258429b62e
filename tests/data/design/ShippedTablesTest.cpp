// The tables of demo/tables, as the build has packed them, refer to each other correctly.
#include <map>
#include <set>

#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/buffs/BuffWeightTables.h"
#include "data/design/chapters/ChallengeTables.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/chips/FragmentTables.h"
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/EquipTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/items/SupplyTables.h"
#include "data/design/progress/TaskTables.h"
#include "data/design/properties/PropertyTables.h"
#include "data/design/settings/SettingTables.h"
#include "data/kelvo/KelvoInstance.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "framework/game/values/Cells.h"
#include "support/EngineTest.h"

namespace {

using namespace engine;
using namespace Vantrel::Data;
using namespace Vantrel::Data::Table;

std::vector<std::string> Entries(const std::string& text, std::string_view separator = "|") {
  return Text::Split(text, separator, Text::EmptyParts::Drop);
}
std::string FirstOf(const std::string& entry) { return entry.substr(0, entry.find(':')); }

class ShippedTables : public GameTest {
 protected:
  ShippedTables() { Await(DataManager::AutoReader()); }

  // Each cell of a document column holds entries that begin with a key of `table`; 0 stands for none.
  void ExpectKeys(const std::string& source, const std::string& column, const KelvoTableBase& table) {
    for (const std::string& cell : Column(source, column)) {
      for (const std::string& entry : Entries(Text::Replace(cell, ";", "|"))) {
        const int id = Parse<int>(FirstOf(entry));
        const bool isPickup = column == "MonsterID" && LocalData().ItemConfig->CheckKey(id);  // a room may hold items
        EXPECT_TRUE(id == 0 || isPickup || table.FindRow(id))
            << source << "." << column << " names " << id << " of " << table.TableName();
      }
    }
  }

  std::vector<std::string> Column(const std::string& table, const std::string& column) {
    std::vector<std::string> cells;
    for (const auto& row : LocalData().Document()->Get(table)) cells.push_back(row->Get(column).ToString());
    return cells;
  }

  using Columns = std::vector<std::pair<std::string, std::string>>;
};

TEST_F(ShippedTables, FillEveryColumnOfEveryTable) {
  EXPECT_THAT(Logged.TakeInfos(),
              testing::Contains(testing::MatchesRegex("Design data: 80 tables with [0-9]+ rows read in .* ms")));
  std::set<std::string> read;
  for (const KelvoTableBase* table : LocalData().ListTables()) {
    const auto& source = LocalData().Document()->Get(table->TableName());
    read.insert(source.Name);
    EXPECT_GT(table->Count(), 0) << source.Name;
    EXPECT_EQ(table->Count(), source.RowCount()) << source.Name;
    for (const auto& property : table->KnownProperties()) {
      EXPECT_TRUE(source.TryGetColumn(property.NameMapping)) << source.Name << "." << property.NameMapping;
    }
  }
  EXPECT_EQ(read.size(), 76u);
  EXPECT_THAT(Logged.TakeWarnings(), testing::IsEmpty()) << "such as columns that no field reads";
}

TEST_F(ShippedTables, NameOnlyRowsThatExist) {
  const VantrelData& data = LocalData();
  const std::pair<const KelvoTableBase&, Columns> references[] = {
      {*data.ItemConfig,
       {{"ChapterConfig", "RewardIcon"},
        {"ChapterConfig", "FirstRewardIcon"},
        {"ChapterConfig", "HangEarnings"},
        {"weapon_instance_difficulty_config", "RewardIcon"},
        {"endless_model_config", "RewardIcon"},
        {"instance_entrance", "Propld"},
        {"EquipSlotLevelUp", "WeaponItem"},
        {"EquipSlotLevelUp", "ArmorItem"},
        {"WeaponStar", "Expend"},
        {"BiochipsStar", "Expend"},
        {"RemouldExpend", "Expend"},
        {"TuningExpend", "Expend"},
        {"armor_decompose", "DecomposeItem"},
        {"GiftExpend", "Expend"},
        {"WeaponFragments", "WeaponFragments"},
        {"BiochipsFragments", "BiochipsFragments"},
        {"ChestFragments", "ChestID"},
        {"lottery", "LotteriesID"},
        {"cargo", "ProductId"},
        {"cargo", "Currency"}}},
      {*data.MonsterConfig,
       {{"LevelDesign", "MonsterID"},
        {"Weapon_Instance_Level_Config", "MonsterID"},
        {"endless_level_config", "MonsterID"},
        {"NightmareBoss_LevelConfig", "MonsterID"},
        {"NightmareBoss_LevelConfig", "MercenariesIDandWeight"}}},
      {*data.LevelConfig, {{"LevelOrder", "RoomGroup"}}},
      {*data.WeaponPuzzleLevelConfig, {{"Weapon_Instance_Level_Order", "RoomGroup"}}},
      {*data.EndlessLevelConfig, {{"endless_level_order", "RoomGroup"}}},
      {*data.ChapterConfig,
       {{"ChapterConfig", "Unlock"}, {"endless_model_config", "Unlock"}, {"NightmareBoss_Difficult", "Unlock"}}},
      {*data.ChallengeConfig,
       {{"weapon_instance_difficulty_config", "InstanceID"},
        {"endless_model_config", "InstanceID"},
        {"NightmareBoss_Difficult", "InstanceID"}}},
      {*data.ChallengeGroupConfig, {{"instance_enable", "InstanceEntranceID"}}},
      {*data.TimeConfig, {{"instance_enable", "TimeCfgID"}, {"store_config", "TimeCfgID"}}},
      {*data.RewardGroupConfig, {{"ChapterConfig", "RewardGroup"}, {"Item", "DropgroupID"}, {"lottery", "RandomID"}}},
      {*data.WeaponConfig,
       {{"WeaponStar", "WeaponID"}, {"WeaponFragments", "WeaponID"}, {"weapon_instance_config", "WeaponID"}}},
      {*data.SkillConfig, {{"Weapon", "SkillID"}, {"WeaponStar", "SkillLVShow"}}},
      {*data.BuffBaseConfig,
       {{"abilities_attack", "id"}, {"abilities_heal", "id"}, {"abilities_main_chapter", "BuffID"}}},
      {*data.TaskConfig, {{"mission", "PredecessorTask"}, {"mission", "SuccessorTask"}}},
      {*data.ItemSkipConfig, {{"Item", "Skip"}}},
      {*data.ShopTimeConfig, {{"cargo", "StoreId"}}},
  };
  for (const auto& [table, columns] : references) {
    for (const auto& [source, column] : columns) ExpectKeys(source, column, table);
  }

  for (const auto& [table, column] : Columns{{"mission", "MissionReward"},
                                             {"mission_reward_points", "IntegralReward"},
                                             {"sign_in_award", "Everyday"},
                                             {"sign_in_award", "RunningDays"},
                                             {"LevelOrder", "levelAchievementRewardGroup"},
                                             {"endless_level_order", "levelAchievementRewardGroup"},
                                             {"endless_ranking", "TimeID"},
                                             {"NightmareBoss_RankingRewards", "RewardsID"}}) {
    for (const std::string& cell : Column(table, column)) {
      const auto drops = GameDataHelper::GetLocalDropItemFromString(cell);
      EXPECT_EQ(drops.size(), Entries(cell).size()) << cell;
      for (const LocalDropItemData& drop : drops) EXPECT_TRUE(drop.item || drop.armor || drop.weapon) << cell;
    }
  }

  EXPECT_EQ(data.PropTypeConfig->Count(), static_cast<int>(PropNameType::pPassRecLostlife));
  for (const auto& [table, column] : Columns{{"Armor", "MainProps1"},
                                             {"Armor", "SubProps1"},
                                             {"ArmorProperty", "MainProps1"},
                                             {"ArmorVice", "Type"},
                                             {"Weapon", "MainProps1"},
                                             {"Weapon", "Speciality1"},
                                             {"WeaponStar", "NEWProps"},
                                             {"CharacterGift", "MainProps"},
                                             {"RoleCharging", "MainProps3"},
                                             {"BiochipsStar", "MainProps3"}}) {
    for (const std::string& cell : Column(table, column)) {
      for (const std::string& entry : Entries(cell)) EXPECT_NO_THROW(data.PropTypeConfig->Get(FirstOf(entry))) << entry;
    }
  }
}

TEST_F(ShippedTables, EveryChapterCanBePlayedThrough) {
  const VantrelData& data = LocalData();
  const auto expectRooms = [&](const LevelOrderTable& order, int chapter, int last) {
    for (int index = 0; index <= last; ++index) EXPECT_NE(order.Get(chapter, index)->RandomLevelIDGroup, "");
    EXPECT_EQ(order.Get(chapter, last)->LevelType, "BOSS关");
  };
  for (const auto& row : *data.ChapterConfig) expectRooms(*data.LevelOrderConfig, row->Id, row->LevelLength);
  for (const auto& row : *data.WeaponPuzzleDiffConfig)
    expectRooms(*data.WeaponPuzzleLevelOrederConfig, row->DifficultyID, row->Length);
  for (const auto& row : *data.EndlessModeConfig)
    expectRooms(*data.EndlessLevelOrderConfig, row->DifficultyID, row->Length);
  for (const auto& row : *data.NightmareBossDifficultConfig) {
    EXPECT_EQ(data.NightmareBossLevelOrderConfig->Get(row->ChapterID)->LevelID, row->LevelID);
    EXPECT_FALSE(data.NightmareBossLevelConfig->GetMonsterPosPool(row->LevelID).empty());
    EXPECT_TRUE(data.NightmareBossBattlePhaseConfig->Get(row->Difficult, 1));
  }
  EXPECT_FALSE(data.EndlessLevelOrderConfig->IdxToItemList().empty());

  for (const char* table :
       {"LevelDesign", "Weapon_Instance_Level_Config", "endless_level_config", "NightmareBoss_LevelConfig"}) {
    for (const auto& row : data.Document()->Get(table)) {
      SCOPED_TRACE(table + (" " + row->Get("Id").ToString()));
      const auto waves = [&](const char* column) { return Entries(row->Get(column).ToString()); };
      ASSERT_EQ(waves("MonsterID").size(), waves("ArrivalTime").size());
      ASSERT_EQ(waves("MonsterID").size(), waves("SpawnPos").size());
      for (size_t i = 0; const std::string& wave : waves("MonsterID")) {
        EXPECT_EQ(Entries(wave, ";").size(), Entries(waves("SpawnPos")[i++], ";").size());
      }
    }
  }

  data.BuffWeightAConfig->Init();
  data.BuffWeightTableWPChallenge->Init();
  for (const auto& buff : *data.BuffBaseConfig) {
    EXPECT_THAT(data.BuffBaseConfig->GetDetailDescription(buff->Id), testing::Not(testing::HasSubstr("{")));
    if (buff->BaseWeight == 0 && !buff->Repeat) continue;
    const auto expectWeight = [&](int chapter) {
      EXPECT_NO_THROW(data.BuffWeightAConfig->GetBuffChapterData(chapter, buff->Id))
          << "chapter " << chapter << ", buff " << buff->Id;
    };
    for (const auto& row : *data.ChapterConfig) expectWeight(row->Id);
    for (const auto& row : *data.WeaponPuzzleDiffConfig) expectWeight(row->DifficultyID);
  }
}

TEST_F(ShippedTables, EachChoiceIsWorthSomething) {
  const VantrelData& data = LocalData();
  data.BuffWeightAConfig->Init();
  for (const auto& row : *data.NightmareBossDifficultConfig) {
    for (const int buff : {2010, 2016, 4021, 5020}) {
      EXPECT_EQ(data.BuffWeightAConfig->GetBuffChapterData(row->ChapterID, buff)->WeightRate, 0)
          << buff << " acts when a room is entered, and the only one has been";
    }
  }
  const auto mayReflect = [&](int held) {
    return data.BuffBaseConfig->MayBeTaken(5014, [held](int id) { return id == held; });
  };
  EXPECT_TRUE(mayReflect(5013) && !mayReflect(0)) << "a ray that does not pierce ends at its target";

  std::map<int, int> goldOfTrial;
  for (const auto& room : *data.WeaponPuzzleLevelOrederConfig) goldOfTrial[room->ChapterId] += room->Gold;
  EXPECT_GT(goldOfTrial.at(3002), goldOfTrial.at(3001)) << "it is harder, and shares the runs of a day";
}

TEST_F(ShippedTables, EquipmentIsCompleteAndEverySlotStartsFilled) {
  const VantrelData& data = LocalData();
  std::map<std::pair<int, std::string>, int> reformSteps;
  for (const auto& step : *data.ArmorReformExpendConfig) {
    int& steps = reformSteps[{step->Grade, step->Quality}];
    EXPECT_EQ(step->QualityLevel, steps++);
  }
  for (const auto& [quality, steps] : reformSteps) EXPECT_EQ(steps, 4) << "what the page's bar shows";
  for (const auto& slot : *data.WeaponUpConfig)
    EXPECT_EQ(slot->RoleLevel, (slot->level + 1) / 2) << "the page's cap is twice the player's level";
  std::vector<std::string> worn;
  for (const auto& armor : *data.ArmorConfig) {
    if (data.ArmorConfig->IsInitEquipped(armor->Id)) worn.push_back(armor->Part);
    EXPECT_TRUE(data.ResourceConfig->CheckKey(armor->Name)) << armor->Name;
    EXPECT_TRUE(data.ArmorQualityConfig->CheckKey(armor->Quality));
    EXPECT_EQ(data.ArmorGradeConfig->GetArmorReqLevel(armor->Rank), armor->LevelReq);
    EXPECT_TRUE(data.ArmorMainPropertyConfig->GetArmorMainPropertyData(armor->Rank, armor->Quality, 0, armor->Part));
    EXPECT_TRUE(data.ArmorSubPropConfig->GetArmorSubPropertyData(armor->Rank, armor->Quality, 0, armor->Part));
  }
  for (const auto& weapon : *data.WeaponConfig) {
    if (data.WeaponConfig->IsInitEquipped(weapon->Id)) worn.push_back("武器");
    EXPECT_TRUE(data.ResourceConfig->CheckKey(weapon->Name)) << weapon->Name;
  }
  EXPECT_THAT(worn, testing::UnorderedElementsAre("武器", "身体", "手", "腿", "头"));

  for (const auto& skill : *data.SkillConfig)
    EXPECT_TRUE(data.WeaponSkillConfig->CheckKey(Format("{0}_{1}", skill->skillId, skill->level)));
  std::set<std::string> chips;
  for (const auto& chip : *data.ChipDatas) {
    EXPECT_TRUE(data.ChipStarDatas->GetChipNextStarData(chip->Id, 0));
    chips.insert(chip->Name);
  }
  EXPECT_EQ(data.ChipSlotDatas->FindAll([](const auto& slot) { return slot.BioChipSlotType == 1; }).size(),
            chips.size())
      << "of each name a player has one, and a slot more would stay empty for good";
  for (const auto& item : *data.ItemConfig) {
    EXPECT_NO_THROW(data.ItemConfig->GetItemTag(item->ItemID));
    EXPECT_EQ(data.ItemConfig->GetFragCount(item->ItemID) > 0, item->ItemType == "碎片") << item->ItemName;
  }
  for (int pool = 1; pool <= 3; ++pool) {
    float percent = 0;
    for (const auto& row : data.LotteryPreviewConfig->GetLotteryPreviewDatas(pool)) percent += row->Prob;
    EXPECT_EQ(percent, 100);
    EXPECT_GT(data.VoucherCostConfig->GetVoucherPriceDiamond(data.VoucherCostConfig->GetVoucherCost(pool, 1).VoucherId),
              0);
  }
}

TEST_F(ShippedTables, EachWeaponHasAWayToThePlayer) {
  const VantrelData& data = LocalData();
  std::set<int> groups;
  for (const auto& row : *data.ChapterConfig) groups.insert(row->RewardGroup);
  for (const auto& row : *data.WeaponPuzzleDiffConfig) groups.insert(row->RewardGroup);
  for (const auto& row : *data.EndlessModeConfig) groups.insert(row->RewardGroup);
  std::set<int> goods;
  for (const auto& group : *data.RewardGroupConfig) {
    for (const auto& row : *data.RewardWeightConfig) {
      if (groups.contains(group->DropoutID) &&
          std::ranges::count(GameHelper::Text1Split(group->WeightIDs), row->WeightID))
        goods.insert(row->ItemID);
    }
  }
  for (const auto& weapon : *data.WeaponConfig) {
    const int fragment = data.WeaponFragmentsConfig->GetInfo(weapon->Id)->FragmentId;
    EXPECT_TRUE(data.WeaponConfig->IsInitEquipped(weapon->Id) || goods.contains(fragment)) << weapon->Name;
  }
}

}  // namespace
