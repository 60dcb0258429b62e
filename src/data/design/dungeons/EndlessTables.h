#pragma once
#include "data/design/DesignTable.h"
#include "data/design/RowIndex.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/dungeons/EndlessRows.h"

namespace Vantrel::Data::Table {

class DungeonTable : public KelvoTable<int, DungeonData> {
 public:
  struct Ids {
    int InstanceID;
    int LevelNum;

    auto operator<=>(const Ids&) const = default;
  };

  RowIndex<Ids, DungeonData> MapIDToData;

  void Init();
  Row GetWPLevelConfig(int instanceId, int levelNum);

  DESCRIBED(DungeonTable)
};

class EndlessModeConfigTable : public DungeonTable {
  DESCRIBED(EndlessModeConfigTable)
};

class EndlessLevelConfigTable : public LevelTable {
  DESCRIBED(EndlessLevelConfigTable)
};

class EndlessLevelOrderTable : public LevelOrderTable {
  DESCRIBED(EndlessLevelOrderTable)
};

class EndlessBonusRankTable : public KelvoTable<int, EndlessRankData> {
 public:
  // Both ends are included.
  struct RankRange {
    int left = 0;
    int right = 0;

    bool operator==(const RankRange&) const = default;
    struct Hash {
      size_t operator()(const RankRange& range) const { return range.right; }
    };

    DESCRIBED(RankRange)
  };
  using ItemsByRank = engine::Dictionary<RankRange, std::vector<LocalDropItemData>, RankRange::Hash>;

  // In the rows' order. Rank 1 is covered only by a row of its own.
  const ItemsByRank& MapRankBonusToItemList();
  void Init();

 private:
  ItemsByRank itemsByRank_;

  DESCRIBED(EndlessBonusRankTable)
};

class EndlessSkipLevelTable : public KelvoTable<int, EndlessSkipLevelData> {
 public:
  // Of the last row whose standard the player exceeds; 0 when there is none.
  int GetSkipLevel() const;

  DESCRIBED(EndlessSkipLevelTable)
};

}  // namespace Vantrel::Data::Table
