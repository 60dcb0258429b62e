/*
 * Finds a chapter by instance and level, turns ranking rows into reward ranges, and picks a start
 * level from the player's combat effectiveness. The pair index and the rewards are built on first
 * use and kept, while the start level is worked out afresh on each call.
 */
#include "data/design/dungeons/EndlessTables.h"

#include "engine/base/types/Describe.h"
#include "game/progress/properties/CombatEffectiveness.h"

using namespace engine;

namespace Vantrel::Data::Table {

void DungeonTable::Init() {
  MapIDToData.Fill(*this, [](const DungeonData& row) { return Ids{row.InstanceID, row.LevelNum}; });
}

Shared<DungeonData> DungeonTable::GetWPLevelConfig(int instanceId, int levelNum) {
  if (MapIDToData.empty()) Init();
  return MapIDToData.Find({instanceId, levelNum});
}

// No source table is named, since EndlessModeConfigTable derives from this one and names its own.
DESCRIBE(DungeonTable) {
  type.Inherits<KelvoTableBase>().Methods<&DungeonTable::Init, &DungeonTable::GetWPLevelConfig>();
}

DESCRIBE(EndlessModeConfigTable) {
  type.Inherits<DungeonTable>().Attribute(DataTableAttribute{"endless_model_config"});
}

DESCRIBE(EndlessLevelConfigTable) { type.Inherits<LevelTable>().Attribute(DataTableAttribute{"endless_level_config"}); }

DESCRIBE(EndlessLevelOrderTable) {
  type.Inherits<LevelOrderTable>().Attribute(DataTableAttribute{"endless_level_order"});
}

// A row gives just the last rank of its range, and the first follows from the row before. Ranks 1,
// 2, 3, 10 and 50 give 1-1, 2-2, 3-3, 4-10 and 11-50. The rows must come in rising rank: a rank
// below the previous one would get a range of its own single rank.
void EndlessBonusRankTable::Init() {
  // 64 bits wide, so that neither the difference nor previous + 1 can overflow an int.
  int64_t previous = 1;
  for (const Row& row : *this) {
    const int left = row->Rank - previous < 2 ? row->Rank : static_cast<int>(previous + 1);
    itemsByRank_.Add({left, row->Rank}, GameDataHelper::GetLocalDropItemFromString(row->Bonus));
    previous = row->Rank;
  }
}

const EndlessBonusRankTable::ItemsByRank& EndlessBonusRankTable::MapRankBonusToItemList() {
  if (itemsByRank_.empty()) Init();
  return itemsByRank_;
}

DESCRIBE(EndlessBonusRankTable::RankRange) { type.Fields<&RankRange::left, &RankRange::right>(); }

DESCRIBE(EndlessBonusRankTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"endless_ranking"})
      .Properties<&EndlessBonusRankTable::MapRankBonusToItemList>()
      .Methods<&EndlessBonusRankTable::Init>();
}

int EndlessSkipLevelTable::GetSkipLevel() const {
  const float effectiveness = GameDataHelper::CalcPlayerCE();
  int level = 0;
  // There is no early exit, so a later match replaces an earlier one and the standards should rise
  // with the rows. With standards 100 and 200 leading to levels 5 and 10, an effectiveness of 150
  // gives 5, and so does exactly 200.
  for (const Row& row : *this) {
    if (static_cast<float>(row->Standard) < effectiveness) level = row->LevelIdx;
  }
  return level;
}

DESCRIBE(EndlessSkipLevelTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"WinLevel"})
      .Methods<&EndlessSkipLevelTable::GetSkipLevel>();
}

}  // namespace Vantrel::Data::Table
