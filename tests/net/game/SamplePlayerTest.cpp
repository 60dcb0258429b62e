/*
 * Checks that the sample player, which stands in for server data, refers to rows that exist in the
 * design tables. The tables are loaded first, then the bag's weapons, armors, chips and items and
 * the current chapter are looked up one after another.
 */
#include "data/design/DataManager.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/properties/PropertyTables.h"
#include "support/EngineTest.h"
#include "support/server/SamplePlayer.h"

namespace {

using Vantrel::Data::LocalData;

// Works for weapons, armors and chips alike, since each has a Code and a Name; the caller picks
// the matching table and property list.
void ExpectPiece(const auto& piece, const auto& table, const auto& props) {
  EXPECT_EQ(table->GetInfo(piece.Code)->Name, *piece.Name);
  for (const auto& prop : *props) EXPECT_TRUE(LocalData().PropTypeConfig->FindRow(prop->PropType));
}

using SamplePlayerTest = GameTest;

TEST_F(SamplePlayerTest, HasOnlyRowsOfTheTables) {
  // The lookups below need loaded tables, so the reader has to finish first.
  Await(Vantrel::Data::DataManager::AutoReader());
  const Internet::Data::PlayerInfo player = SamplePlayer::NewPlayer();
  const Internet::Data::PlayerBag& bag = *player.PlayerBag;
  for (const auto& [id, weapon] : *bag.Weapons) {
    ExpectPiece(*weapon, LocalData().WeaponConfig, weapon->MainProps);
    for (const auto& [kind, skill] : *weapon->Skills) {
      // The map's key repeats the skill's type, so both must agree with the table.
      EXPECT_EQ(LocalData().SkillConfig->GetInfo(skill->Id)->type, static_cast<int>(kind));
    }
  }
  for (const auto& [id, armor] : *bag.Armors) ExpectPiece(*armor, LocalData().ArmorConfig, armor->SubProps);
  for (const auto& [id, chip] : *bag.BioChips) {
    ExpectPiece(*chip, LocalData().ChipDatas, chip->Props);
    EXPECT_TRUE(LocalData().ChipStarDatas->GetChipStarData(chip->Code, chip->StarNum));
  }
  // The message names the item id, as the loop would otherwise not show which lookup failed.
  for (const int32_t item : bag.Items->Keys()) EXPECT_TRUE(LocalData().ItemConfig->FindRow(item)) << item;
  EXPECT_TRUE(LocalData().ChapterConfig->FindRow(player.ChapterState->CurrentChapterId));
}

}  // namespace
