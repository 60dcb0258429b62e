#include "data/config/LegacyStaticData.h"

#include "app/StartedGameTest.h"
#include "battle/actors/Actor.h"
#include "battle/actors/EnemyStaticData.h"
#include "data/player/Chip.h"
#include "engine/assets/Assets.h"

using namespace engine;

namespace {

using LegacyAssets = StartedGameTest;

TEST_F(LegacyAssets, AreReadFromContentAndGiveTheirFirstMatch) {
  Sandbox::AddContent({
      {"Buffs.asset", "{Class: BuffStaticData, StaticBuffDatas: [{ID: 3, Name: a}, {ID: 3, Name: b}]}"},
      {"Chips.asset", "{Class: ChipStaticData, Chips: [{PosType: H2}, {PosType: LT, BuffIDList: [5]}]}"},
      {"Talents.asset", "{Class: TalentDesStaticData, TalentDesDatas: [{Value: 2.5}]}"},
      {"Enemies.asset",
       "{Class: EnemyStaticData, EnemyGroupDatas: [{ID: 1}, "
       "{ID: 2, AIActors: [Assets/_Assets_HotFix/Prefab/EnemyUnit/Monster_Crawler.prefab]}]}"},
  });
  const auto buffs = Assets::Load<BuffStaticData>("Buffs.asset");
  EXPECT_EQ(buffs->GetBuffData(3)->Name, "a");
  EXPECT_FALSE(buffs->GetBuffData(4));

  const auto chips = Assets::Load<ChipStaticData>("Chips.asset");
  EXPECT_THAT(chips->GetFrag(ChipPosType::LT)->BuffIDList, testing::ElementsAre(5));
  EXPECT_FALSE(chips->GetFrag(ChipPosType::RB));

  const auto talents = Assets::Load<TalentDesStaticData>("Talents.asset");
  EXPECT_EQ(talents->GetValue(0), 2.5f);
  EXPECT_EQ(talents->GetValue(1), 0);
  EXPECT_THROW(talents->GetData(-1), std::out_of_range);

  const auto enemies = Assets::Load<EnemyStaticData>("Enemies.asset");
  EXPECT_FALSE(enemies->GetEnemyGroup(1)->GetRandActor());
  EXPECT_EQ(enemies->GetEnemyGroup(2)->GetRandActor()->name, "爬行者");
  EXPECT_FALSE(enemies->GetEnemyGroup(3));
}

}  // namespace
