/*
 * Binds six nightmare boss row structs to their columns. The choice of key matters beyond loading:
 * the tables searched by a pair of values store the key beside the pair and fetch the row through
 * it. Texts that hold lists are kept as they are, and the level table parses those of the
 * mercenaries.
 */
#include "data/design/dungeons/NightmareRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

// ChapterID must stay the key, because InitIds returns it as such for the pair of Difficult and
// CycleIndex. ChapterLength and LevelID come from the shorter Length and Level.
DESCRIBE(NightmareBossDifficultData) {
  type.Inherits<DataModelBase>()
      .Key<&NightmareBossDifficultData::ChapterID>("ChapterID")
      .Columns<&NightmareBossDifficultData::Difficult, &NightmareBossDifficultData::CycleIndex,
               &NightmareBossDifficultData::ReqLevel, &NightmareBossDifficultData::InstanceID,
               &NightmareBossDifficultData::ChapterType, &NightmareBossDifficultData::Unlock>()
      .Column<&NightmareBossDifficultData::ChapterLength>("Length")
      .Column<&NightmareBossDifficultData::LevelID>("Level")
      .Columns<&NightmareBossDifficultData::HpPercent, &NightmareBossDifficultData::AtkPercent>();
}

// Columns ending in HPP feed the HpPercent members and those ending in ATKP the AtkPercent ones.
// All four are int, so the compiler would not notice two of them swapped.
DESCRIBE(NightmareBossBattlePhaseData) {
  type.Inherits<DataModelBase>()
      .Key<&NightmareBossBattlePhaseData::ID>("ID")
      .Columns<&NightmareBossBattlePhaseData::Difficult, &NightmareBossBattlePhaseData::Phase>()
      .Column<&NightmareBossBattlePhaseData::BossHpPercent>("BOSSHPP")
      .Column<&NightmareBossBattlePhaseData::BossAtkPercent>("BOSSATKP")
      .Column<&NightmareBossBattlePhaseData::MercenaryHpPercent>("MercenaryHPP")
      .Column<&NightmareBossBattlePhaseData::MercenaryAtkPercent>("MercenaryATKP")
      .Columns<&NightmareBossBattlePhaseData::LootGroup>()
      .Column<&NightmareBossBattlePhaseData::LootIcon>("LootICON");
}

// Builds on the description of LevelData, which is why no key is named; just the columns for the
// mercenaries are added.
DESCRIBE(NightmareLevelData) {
  type.Inherits<LevelData>()
      .Column<&NightmareLevelData::MonsterWeightPool>("MercenariesIDandWeight")
      .Column<&NightmareLevelData::MonsterCreatPos>("MercenariesSpawnCoordinates")
      .Columns<&NightmareLevelData::SpawnInterval, &NightmareLevelData::MonsterMaxNum, &NightmareLevelData::SpawnNum>();
}

// The key is the level, and the chapter is an ordinary column, so several rows may name one
// chapter. NightmareBossLevelOrderTable settles which of them counts.
DESCRIBE(NightmareBossLevelOrderData) {
  type.Inherits<DataModelBase>()
      .Key<&NightmareBossLevelOrderData::LevelID>("Level")
      .Column<&NightmareBossLevelOrderData::ChapterId>("ChapterID")
      .Columns<&NightmareBossLevelOrderData::DogfaceDropMana, &NightmareBossLevelOrderData::BossDropMana,
               &NightmareBossLevelOrderData::CallDropMana>();
}

// Bonus comes from RewardsID and Rank from Ranking, so neither can go into Columns under its own
// name.
DESCRIBE(NightmareBossRankRewardData) {
  type.Inherits<DataModelBase>()
      .Key<&NightmareBossRankRewardData::ID>("ID")
      .Column<&NightmareBossRankRewardData::Rank>("Ranking")
      .Column<&NightmareBossRankRewardData::Bonus>("RewardsID")
      .Columns<&NightmareBossRankRewardData::Range>();
}

DESCRIBE(NightmareBossBattleBeforeExpData) {
  type.Inherits<DataModelBase>()
      .Key<&NightmareBossBattleBeforeExpData::ID>("ID")
      .Columns<&NightmareBossBattleBeforeExpData::InsideExp>();
}

}  // namespace Vantrel::Data::Model
