/*
 * Ties six nightmare tables to their source tables and builds two caches over the rows: the
 * mercenary pools by level and the level row by chapter. Both are filled on first use and then
 * kept, so a pool text changed afterwards does not reach a pool already built.
 */
#include "data/design/dungeons/NightmareTables.h"

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

// Get, Init and MapIdsToId are not listed, since TwoKeyTable describes them in DescribeInherited
// for the tables derived from it.
DESCRIBE(NightmareBossDifficultTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"NightmareBoss_Difficult"});
}

DESCRIBE(NightmareBossBattlePhaseTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"NightmareBoss_BattlePhase"});
}

// The weight text "7:0.5|9:2" gives monster 7 the weight 0.5 and monster 9 the weight 2. The
// position text "1,2;3,4" gives the points (1, 2) and (3, 4).
void NightmareBossLevelTable::Init() {
  for (const Shared<NightmareLevelData>& row : *this) {
    PoolData pool;
    for (const std::string& entry : Text::Split(row->MonsterWeightPool, "|")) {
      // An entry without its second piece, such as "7", makes at(1) throw and ends the build;
      // pieces after the second are ignored.
      const std::vector<std::string> pieces = Text::Split(entry, ":");
      pool.MapMonsterResIdToWeight.Add(Parse<int>(pieces.at(0)), Parse<float>(pieces.at(1)));
    }
    for (const std::string& entry : Text::Split(row->MonsterCreatPos, ";")) {
      const std::vector<std::string> pieces = Text::Split(entry, ",");
      pool.ListMonsterPosPool.push_back({Parse<float>(pieces.at(0)), Parse<float>(pieces.at(1))});
    }
    // Added after both texts are parsed, so a level whose text throws is not listed with half a
    // pool.
    pools_.Add(row->Id, std::move(pool));
  }
}

const Dictionary<int, NightmareBossLevelTable::PoolData>& NightmareBossLevelTable::MapLevelIdToPoolData() {
  if (pools_.empty()) Init();
  return pools_;
}

DESCRIBE(NightmareBossLevelTable::PoolData) {
  type.Fields<&PoolData::MapMonsterResIdToWeight, &PoolData::ListMonsterPosPool>();
}

DESCRIBE(NightmareBossLevelTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"NightmareBoss_LevelConfig"})
      .Properties<&NightmareBossLevelTable::MapLevelIdToPoolData>()
      .Methods<&NightmareBossLevelTable::GetMonsterWeightPool, &NightmareBossLevelTable::GetMonsterPosPool,
               &NightmareBossLevelTable::Init>();
}

void NightmareBossLevelOrderTable::Init() {
  // A flag rather than a test for emptiness, so a table without rows is not walked again at the
  // next call.
  if (std::exchange(IsInit, true)) return;
  // Set replaces the row stored before, and the rows come in key order: if levels 3 and 8 both
  // name chapter 2, level 8 remains.
  for (const Row& row : *this) byChapter_.Set(row->ChapterId, row);
}

Shared<NightmareBossLevelOrderData> NightmareBossLevelOrderTable::Get(int chapterId) {
  Init();
  return byChapter_.ValueOr(chapterId);
}

DESCRIBE(NightmareBossLevelOrderTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"NightmareBoss_LevelOrder"})
      .State<&NightmareBossLevelOrderTable::IsInit>()
      .Methods<&NightmareBossLevelOrderTable::Get, &NightmareBossLevelOrderTable::Init>();
}

DESCRIBE(NightmareBossRankRewardTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"NightmareBoss_RankingRewards"});
}

DESCRIBE(NightmareBossBattleBeforeExpTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"NightmareBoss_BattleBeforeExp"});
}

}  // namespace Vantrel::Data::Table
