#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/buffs/BuffWeightTables.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/chips/FragmentTables.h"
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/EquipTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/items/SupplyTables.h"
#include "data/design/progress/SystemTables.h"
#include "data/design/progress/TaskTables.h"
#include "data/design/properties/PropertyTables.h"
#include "data/design/properties/SecondaryProperties.h"
#include "data/design/settings/SettingTables.h"
#include "data/player/PlayerData.h"
#include "data/table/helper/DataHelper.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "framework/ashgrove/config/Configure.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/properties/GamePropSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "support/EngineTest.h"

namespace {

using namespace engine;
using namespace Vantrel::Data;
using namespace Vantrel::Data::Table;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::ThrowsMessage;

// Fill(table, "Id Name", {{1, "Bolt"}}): rows by their members' names. Without the key among them, they count from 1.
void Fill(KelvoTableBase& table, std::string_view members, std::initializer_list<Args> rows) {
  for (const Args& values : rows) {
    const auto row = table.Mapping().NewRow();
    table.KeyProperty().Set(*row, table.Count() + 1);
    for (size_t i = 0; const std::string& member : Text::Split(members, " ")) {
      const auto& properties = table.KnownProperties();
      const auto found = std::ranges::find(properties, member, [](const auto& one) { return one.Property->Name; });
      ASSERT_NE(found, properties.end()) << member;
      found->Set(*row, values.at(i++));
    }
    table.SetRow(table.Mapping().KeyOf(*row, true, "", 0), row, false);
  }
}

void SetPlayerLevel(int level) {
  PlayerModel::SetLocalRecord(std::make_shared<PlayerData>());
  PlayerModel::LocalRecord()->lv = level;
}

struct OnlinePlayer {
  OnlinePlayer() {
    PlayerModel::SetIsNet(true);
    PlayerModel::SetServerRecord(Record);
  }

  Shared<Internet::Data::PlayerInfo> Record = Share(Internet::Data::PlayerInfo());
};

class DesignTables : public GameTest {
 protected:
  DesignTables() : Data(DataManager::I()->LocalData.Ensure()) {}

  VantrelData& Data;
};

using DataManagerTest = GameTest;

TEST_F(DataManagerTest, ReadsOnceAlsoWhenItWasTouchedBefore) {
  DataManager::I();
  const Task<> first = DataManager::AutoReader();
  const Task<> second = DataManager::AutoReader();
  EXPECT_FALSE(second.IsDone());
  Await(second);
  const auto gold = LocalData().ItemConfig->GetInfo(1);
  Await(DataManager::AutoReader());
  EXPECT_TRUE(gold && gold == LocalData().ItemConfig->GetInfo(1));
}

TEST_F(DataManagerTest, AFailedReadFailsEveryCallerUntilTheFilesAreMended) {
  const std::filesystem::path shipped = std::exchange(Application::Settings().StreamingAssetsPath, App.UserFolder());
  Ashgrove::Config::Configure::Load(true);
  EXPECT_THROW(Await(DataManager::AutoReader()), FileError);
  EXPECT_THROW(Await(DataManager::AutoReader()), FileError);
  EXPECT_EQ(LocalData().ItemConfig->Count(), 0);
  Application::Settings().StreamingAssetsPath = shipped;
  Ashgrove::Config::Configure::Load(true);
  Await(DataManager::AutoReader());
  EXPECT_GT(LocalData().ItemConfig->Count(), 0);
}

TEST_F(DesignTables, PropertiesAreFoundByTheirExactNames) {
  Fill(*Data.PropTypeConfig, "EnumID Name", {{9, "攻击"}, {3, "攻击"}});
  EXPECT_EQ(Data.PropTypeConfig->Get("攻击"), 3);
  EXPECT_THAT([&] { Data.PropTypeConfig->Get("攻击 "); }, ThrowsMessage<std::exception>("属性类型表中不包含攻击 属性"));
  Fill(*Data.RoleTechnologyConfig, "GiftID", {{2}, {1}});
  EXPECT_EQ(Data.RoleTechnologyConfig->GetRoleTechnologyConfig(1)->ID, 2);
  EXPECT_EQ(Ashgrove::Data::Helper::DataHelper::Convert(TypeOf<SecondaryProperties>(), "a;b;c").ToString(),
            "Vantrel.Data.Model.SecondaryProperties");
}

TEST_F(DesignTables, AnIndexIsBuiltOnceEvenWhenThatFails) {
  ArmorSubPropTable& table = *Data.ArmorSubPropConfig;
  EXPECT_FALSE(table.GetArmorSubPropertyData(1, "白", 0, "头"));
  Fill(table, "Grade Quality Part", {{1, "白", "头"}, {1, "白", "头"}, {2, "白", "头"}});
  EXPECT_THROW(table.GetArmorSubPropertyData(1, "白", 0, "头"), DuplicateKey);
  EXPECT_EQ(table.GetArmorSubPropertyData(1, "白", 0, "头")->Id, 1);
  EXPECT_FALSE(table.GetArmorSubPropertyData(2, "白", 0, "头"));
}

TEST_F(DesignTables, OnlyTheFirstResonanceRowCounts) {
  Fill(*Data.ArmorResonanceConfig, "ArmorStep Quality PartsNum ValueHP ValueAttack ValueReduceDamage",
       {{1, 2, 4, 10, 20, 30}, {1, 2, 2, 1, 1, 1}});
  EXPECT_TRUE(Data.ArmorResonanceConfig->GetDataByResonancegRradeAndQuality(1, 2, 3).empty());
  const PropBonuses bonuses = Data.ArmorResonanceConfig->GetDataByResonancegRradeAndQuality(1, 2, 4);
  EXPECT_THAT(bonuses.Keys(), ElementsAre(PropNameType{1}, PropNameType{3}, PropNameType{14}));
  EXPECT_THAT(bonuses.Values(), ElementsAre(10, 20, 30));
}

TEST_F(DesignTables, SlotMaterialsNeedTwoParts) {
  Fill(*Data.WeaponUpConfig, "WeaponItemText ArmorItemText", {{"7:3:x", "7"}, {"a:1", ""}});
  const WeaponUpData& row = *Data.WeaponUpConfig->GetInfo(1);
  EXPECT_THAT((std::array{row.weaponMaterialId(), row.weaponMaterialCost(), row.armorMaterialId()}),
              ElementsAre(7, 3, 0));
  EXPECT_THROW(Data.WeaponUpConfig->GetInfo(2)->weaponMaterialId(), FormatError);
}

TEST_F(DesignTables, LevelRewardsComeHighestIndexFirst) {
  Fill(*Data.ItemConfig, "ItemName", {{"gold"}});
  Fill(*Data.ArmorConfig, "Name", {{"helmet"}});
  LevelOrderTable& order = *Data.EndlessLevelOrderConfig;
  Fill(order, "Idx levelAchievementRewardGroup",
       {{2, "80:x:1:5|61:1:2|70:1:1|80:1|50:9:1"}, {3, "  "}, {8, "80:1:1"}, {3, ""}});
  EXPECT_THAT(order.IdxToItemList().Keys(), ElementsAre(8, 2));
  order.Init();
  const auto& drops = order.IdxToItemList().At(2);
  ASSERT_EQ(drops.size(), 3u);
  EXPECT_EQ(Format("{0} {1} {2}", drops[0].item->ItemName, drops[0].num, drops[1].armor->Name), "gold 5 helmet");
  EXPECT_FALSE(drops[2].weapon);
  EXPECT_EQ(order.Get(0, 3)->Id, 2);
  EXPECT_THAT([&] { order.Get(1, 3); },
              ThrowsMessage<std::exception>("LevelOrder 表中不包含章节Id为【1】关卡序号为【3】的条目！！"));
}

TEST_F(DesignTables, RanksBecomeRanges) {
  const auto ranges = [](std::initializer_list<Args> ranks) {
    EndlessBonusRankTable table;
    Fill(table, "Rank", ranks);
    std::string text;
    for (const auto& [range, items] : table.MapRankBonusToItemList())
      text += Format("{0}-{1} ", range.left, range.right);
    return text;
  };
  EXPECT_EQ(ranges({{1}, {2}, {3}, {10}, {50}}), "1-1 2-2 3-3 4-10 11-50 ");
  EXPECT_EQ(ranges({{5}, {20}}), "2-5 6-20 ");
  EXPECT_THROW(ranges({{1}, {1}}), DuplicateKey);
}

TEST_F(DesignTables, TheSkipLevelIsTheLastOneExceeded) {
  Fill(*Data.EndlessSkipLevelConfig, "Standard LevelIdx", {{10, 9}, {20, 4}, {30, 12}});
  EXPECT_EQ(Data.EndlessSkipLevelConfig->GetSkipLevel(), 0);
  Fill(*Data.PropTypeConfig, "IsCaluCE CEFactor", {{2, 0.5f}});
  GamePropSystem::Prop(PropNameType::MaxHp).baseValue = 60;
  EXPECT_EQ(Data.EndlessSkipLevelConfig->GetSkipLevel(), 4);
}

TEST_F(DesignTables, NightmareRowsAreFoundByPairAndChapter) {
  Fill(*Data.NightmareBossBattlePhaseConfig, "Difficult Phase", {{1, 2}});
  EXPECT_EQ(Data.NightmareBossBattlePhaseConfig->Get(1, 2)->ID, 1);
  EXPECT_THAT([&] { Data.NightmareBossBattlePhaseConfig->Get(2, 1); },
              ThrowsMessage<std::exception>("表中不包含键12键21对应的行数据！"));
  Fill(*Data.NightmareBossLevelOrderConfig, "ChapterId", {{5}, {5}});
  EXPECT_EQ(Data.NightmareBossLevelOrderConfig->Get(5)->LevelID, 2);

  NightmareBossLevelTable& levels = *Data.NightmareBossLevelConfig;
  Fill(levels, "MonsterWeightPool MonsterCreatPos", {{"7:0.5", "1,2;-3,4.5"}, {"7:1", ""}});
  EXPECT_THROW(levels.GetMonsterPosPool(1), FormatError);
  EXPECT_EQ(levels.GetMonsterWeightPool(1).At(7), 0.5f);
  EXPECT_EQ(levels.GetMonsterPosPool(1).at(1), Vector2(-3, 4.5f));
  EXPECT_THROW(levels.GetMonsterPosPool(2), KeyNotFound);
}

TEST_F(DesignTables, TasksAndSignInDays) {
  const TaskTable& tasks = *Data.TaskConfig;
  Fill(*Data.TaskConfig, "FinCondition", {{"203_7_30"}, {"4_x"}, {"6"}});
  EXPECT_THAT((std::array{tasks.GetMissonTargetNum(1), tasks.GetMissonTargetNum(2), tasks.GetMissonTargetNum(3),
                          tasks.GetMissonTargetNum(9), tasks.GetTaskNextTask(9), tasks.GetTaskPoint(9)}),
              ElementsAre(30, 0, 6, -1, -1, 0));

  SignRewardTable& days = *Data.signRewardConfig;
  Fill(days, "Group day DaysReward", {{1, 2, ""}, {2, 1, "box"}, {1, 1, "box"}});
  const auto& cycle = days.GetSignRewardData(1);
  EXPECT_THAT(cycle, ElementsAre(days[3], days[1]));
  EXPECT_THAT(days.GetSignRewardBoxData(1), ElementsAre(days[3]));
  days.ResetInfo();
  EXPECT_THAT(days.GetSignRewardData(2), IsEmpty());
  EXPECT_EQ(&days.GetSignRewardData(1), &cycle);
}

TEST_F(DesignTables, SystemsOpenByTheServersFlagsAndNeverClose) {
  using enum Internet::Data::BUSINESS_MOD;
  SystemOpenTable& systems = *Data.SystemOpenConfig;
  Fill(systems, "Id", {{BAG}, {SIGN}, {MAIL}});
  systems.InitOpenStatus();
  EXPECT_THAT(systems.GetNewOpenSystems(), IsEmpty());
  EXPECT_FALSE(systems.CheckOpenByType(MAIL));

  const OnlinePlayer player;
  auto& closed = player.Record->BusinessModControl.Ensure().BusinessModNotFlag.Ensure() = {{BAG, false}, {SIGN, true}};
  EXPECT_THAT(systems.GetNewOpenSystems(), ElementsAre(3));
  EXPECT_THAT(systems.GetNewOpenSystems(), IsEmpty());
  closed[BAG] = true;
  systems.InitOpenStatus();
  EXPECT_TRUE(systems.CheckOpenByType(BAG) && systems.CheckOpenByType(MAIL));
  EXPECT_FALSE(systems.CheckOpenByType(SIGN) || systems.CheckOpenByType(STORE));
}

TEST_F(DesignTables, ExperienceGivesLevels) {
  Fill(*Data.InsideGrowExps, "Exp", {{10}, {20}, {30}});
  for (const auto& [level, total] : {std::pair{0, 0}, {2, 30}, {9, 60}})
    EXPECT_EQ(Data.InsideGrowExps->GetTotalExp(level), total);
  for (const auto& [exp, level] : {std::pair{0, 1}, {10, 2}, {29, 2}, {30, 3}, {60, 3}})
    EXPECT_EQ(Data.InsideGrowExps->GetLv(exp), level);
}

TEST_F(DesignTables, Settings) {
  EXPECT_THROW(Data.GameConfig->GetElementTags(), AbsentValue);
  Fill(*Data.GameConfig, "Id Value", {{17, "a|b|"}});
  EXPECT_THAT(Data.GameConfig->GetElementTags(), ElementsAre("a", "b", ""));
  EXPECT_FALSE(Data.TimeConfig->GetByType(Internet::Data::TIME_TYPE::INFINITY_));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("【时间表读取报错】:  TryType => INFINITY"));
}

TEST_F(DesignTables, ChipStarsStopAtBothEnds) {
  ChipStarTable& stars = *Data.ChipStarDatas;
  Fill(stars, "BiochipsID BiochipsStar LV", {{7, 0, 1}, {7, 14, 1}, {7, 15, 20}});
  EXPECT_EQ(stars.GetChipNextStarData(7, 15)->BiochipsStar, 15);
  EXPECT_EQ(stars.GetChipLastStarData(7, 0)->BiochipsStar, 0);
  EXPECT_FALSE(stars.GetChipNextStarData(7, 13));
  for (const int level : {19, 20}) {
    SetPlayerLevel(level);
    EXPECT_EQ(stars.GetIsUnLockByLv(7, 14), level == 20);
    EXPECT_FALSE(stars.GetIsUnLockByLv(7, 0));
  }
  Fill(*Data.MasteryConfig, "Description5", {{"five"}});
  EXPECT_EQ(Data.MasteryConfig->GetDescription(1, 5), "five");
  EXPECT_THAT([&] { Data.MasteryConfig->GetDescription(1, 6); },
              ThrowsMessage<std::exception>("该专精芯片id ：1无对应等级：6的描述"));
}

TEST_F(DesignTables, FragmentsAreCountedByTheirTag) {
  const ItemTable& items = *Data.ItemConfig;
  Fill(*Data.ItemConfig, "ItemType ItemTag",
       {{"碎片", "武器碎片"},
        {"碎片", "芯片碎片"},
        {"碎片", "宝箱碎片"},
        {"碎片", "芯片兑换"},
        {"碎片", "宝箱"},
        {"", "?"}});
  Fill(*Data.WeaponFragmentsConfig, "FragmentId Quantity", {{1, 10}, {1, 11}});
  Fill(*Data.ChipFragmentsConfig, "FragmentId SynthesisQuantity", {{2, 20}});
  Fill(*Data.ChestFragmentsConfig, "ItemId ChipCount", {{3, 30}});
  Fill(*Data.ChipExchangeConfig, "ID ExchangeNum", {{4, 40}});
  for (int id = 1; id <= 6; ++id) EXPECT_EQ(items.GetFragCount(id), id <= 4 ? id * 10 : 0);
  EXPECT_FALSE(Data.ChestFragmentsConfig->CanUse(3, 29));
  EXPECT_TRUE(Data.ChestFragmentsConfig->CanUse(3, 30) && Data.ChestFragmentsConfig->CanUse(4, 0));
  EXPECT_THROW(items.GetItemTag(6), KeyNotFound);
  EXPECT_THAT(items.GetItemsByType({{3, 1}, {9, 1}, {2, 0}, {6, 1}, {1, 5}}, "碎片"), ElementsAre(items[3], items[1]));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("Item表中不包含 item id:9"));
}

TEST_F(DesignTables, GachaRowsFollowThePlayersLevel) {
  LotteryPreviewTable& odds = *Data.LotteryPreviewConfig;
  for (const auto& [level, band] : {std::pair{9, 10}, {10, 20}, {39, 40}, {40, 50}, {99, 50}})
    EXPECT_EQ(odds.ArmorSelect(level), UpperLv{band});
  Fill(odds, "PondType UpperLV", {{1, 20}, {1, 999}, {2, 10}, {2, 20}});
  SetPlayerLevel(10);
  EXPECT_THAT(odds.GetLotteryPreviewDatas(1), ElementsAre(odds[2]));
  EXPECT_THAT(odds.GetLotteryPreviewDatas(2), ElementsAre(odds[4]));

  Fill(*Data.VoucherCostConfig, "PlayerLevelMin PlayerLeveMax VoucherId", {{1, 10, 7}, {10, 20, 8}});
  EXPECT_EQ(Data.VoucherCostConfig->GetVoucherCost(0, 10).VoucherId, 8);
  EXPECT_EQ(Data.VoucherCostConfig->GetVoucherCost(0, 20).VoucherId, 0);
}

TEST_F(DesignTables, BuffDescriptionsAreFilledAndEnded) {
  Fill(*Data.BuffBaseConfig, "Repeat Param", {{0, "0.15|x|-0.15|3"}, {1, "2"}});
  const std::tuple<int, std::string, std::string> cases[] = {
      {1, "{0,百分比,正负号} {1,正负号,百分比} {0} {2,正负号} {0}", "+15% -15% 0.15 +3 0.15。"},
      {1, "{\n}。", "{\n}。"},
      {2, "{0}次", "2次。可叠加。"},
      {2, "好。", "好。可叠加。"},
      {2, "不可叠加。", "不可叠加。"}};
  for (const auto& [id, text, filled] : cases) EXPECT_EQ(Data.BuffBaseConfig->ReplaceDescription(id, text), filled);
  EXPECT_THROW(Data.BuffBaseConfig->ReplaceDescription(2, "{1}"), std::out_of_range);
  EXPECT_THROW(Data.BuffBaseConfig->ReplaceDescription(2, "{a}"), FormatError);
}

TEST_F(DesignTables, WeaponDungeonWeightsReplaceTheChaptersOnes) {
  Fill(*Data.BuffWeightAConfig, "ChapterID BuffID WeightRate", {{1, 7, 1}});
  Fill(*Data.BuffWeightTableWPChallenge, "ChapterID BuffID WeightRate", {{1, 7, 2}});
  EXPECT_THROW(Data.BuffWeightAConfig->GetBuffChapterData(1, 7), KeyNotFound);
  Data.BuffWeightAConfig->Init();
  Data.BuffWeightTableWPChallenge->Init();
  Data.BuffWeightAConfig->Init();
  EXPECT_EQ(Data.BuffWeightAConfig->GetBuffChapterData(1, 7)->WeightRate, 2);
  App.Restart();
  EXPECT_THAT(BuffWeightTableA::MapIDToData(), IsEmpty());
}

}  // namespace
