// The stand-in server speaks of rows that the shipped design tables have, so that the game can be played against it.
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/properties/PropertyTables.h"
#include "support/EngineTest.h"
#include "support/server/StandInGame.h"

namespace {

using namespace testing;
using Vantrel::Data::LocalData;

class SampleWorld : public GameTest {
 protected:
  SampleWorld() { Await(Vantrel::Data::DataManager::AutoReader()); }

  static void ExpectPiece(const auto& piece, const auto& table, const auto& props) {
    EXPECT_EQ(table->GetInfo(piece.Code)->Name, *piece.Name);
    for (const auto& prop : *props) EXPECT_TRUE(LocalData().PropTypeConfig->FindRow(prop->PropType));
  }

  const StandInWorld World;
};

TEST_F(SampleWorld, HasOnlyItemsOfTheTables) {
  const Internet::Data::PlayerBag& bag = *World.Player.PlayerBag;
  for (const auto& [id, weapon] : *bag.Weapons) {
    ExpectPiece(*weapon, LocalData().WeaponConfig, weapon->MainProps);
    for (const auto& [kind, skill] : *weapon->Skills) {
      EXPECT_EQ(LocalData().SkillConfig->GetInfo(skill->Id)->type, static_cast<int>(kind));
    }
  }
  for (const auto& [id, armor] : *bag.Armors) ExpectPiece(*armor, LocalData().ArmorConfig, armor->SubProps);
  for (const auto& [id, chip] : *bag.BioChips) {
    ExpectPiece(*chip, LocalData().ChipDatas, chip->Props);
    EXPECT_TRUE(LocalData().ChipStarDatas->GetChipStarData(chip->Code, chip->StarNum));
  }
  for (const int32_t item : bag.Items->Keys()) EXPECT_TRUE(LocalData().ItemConfig->FindRow(item)) << item;
  for (const int32_t buff : World.Buffs) EXPECT_TRUE(LocalData().BuffBaseConfig->FindRow(buff)) << buff;
}

TEST_F(SampleWorld, PlaysTheRoomsOfTheTables) {
  EXPECT_TRUE(World.LevelsByChapter.Contains(World.Player.ChapterState->CurrentChapterId));
  for (const auto& [chapter, levels] : World.LevelsByChapter) {
    ASSERT_THAT(levels, SizeIs(LocalData().ChapterConfig->GetInfo(chapter)->LevelLength + 1));
    for (int index = 0; const int32_t level : levels) {
      EXPECT_THAT(LocalData().LevelOrderConfig->Get(chapter, index++)->RandomLevelIDGroup,
                  HasSubstr(std::to_string(level) + ':'));
    }
  }
}

}  // namespace
