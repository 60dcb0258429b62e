/*
 * Looks up nightmare boss data by difficulty with cycle or phase, by level, or by chapter. For the
 * pairs, TwoKeyTable calls InitIds on the rows when its index is first needed, then fetches a row
 * by the key that came with its pair. The level and chapter tables keep caches of their own, which
 * their getters fill.
 */
#pragma once
#include "data/design/DesignTable.h"
#include "data/design/dungeons/NightmareRows.h"
#include "data/design/dungeons/TwoKeyTable.h"
#include "engine/base/math/Vector.h"

namespace Vantrel::Data::Table {

// By difficulty and cycle.
class NightmareBossDifficultTable : public TwoKeyTable<int, NightmareBossDifficultData> {
 public:
  // The second value must be the row's table key, since Get hands it to GetInfo. Difficulty 2 and
  // cycle 3 in chapter 40 give {{2, 3}, 40}, and a second row with 2 and 3 makes Init throw.
  std::pair<Ids, int> InitIds(const NightmareBossDifficultData& row) const override {
    return {{row.Difficult, row.CycleIndex}, row.ChapterID};
  }

  DESCRIBED(NightmareBossDifficultTable)
};

// By difficulty and phase.
class NightmareBossBattlePhaseTable : public TwoKeyTable<int, NightmareBossBattlePhaseData> {
 public:
  // The phases of one difficulty must differ, while the same phase may recur at another
  // difficulty.
  std::pair<Ids, int> InitIds(const NightmareBossBattlePhaseData& row) const override {
    return {{row.Difficult, row.Phase}, row.ID};
  }

  DESCRIBED(NightmareBossBattlePhaseTable)
};

class NightmareBossLevelTable : public KelvoTable<int, NightmareLevelData> {
 public:
  // A level's mercenaries.
  struct PoolData {
    // Weights are kept as the text gives them and are not scaled to a sum of 1, so a draw has to
    // add them up itself.
    engine::Dictionary<int, float> MapMonsterResIdToWeight;
    std::vector<engine::Vector2> ListMonsterPosPool;

    DESCRIBED(PoolData)
  };

  // Built on first use, which throws when a text is malformed.
  const engine::Dictionary<int, PoolData>& MapLevelIdToPoolData();
  // These throw KeyNotFound.
  const engine::Dictionary<int, float>& GetMonsterWeightPool(int levelId) {
    return MapLevelIdToPoolData().At(levelId).MapMonsterResIdToWeight;
  }
  const std::vector<engine::Vector2>& GetMonsterPosPool(int levelId) {
    return MapLevelIdToPoolData().At(levelId).ListMonsterPosPool;
  }
  void Init();

 private:
  // The getters return references into this map, so clearing it would leave their callers with
  // dangling ones.
  engine::Dictionary<int, PoolData> pools_;

  DESCRIBED(NightmareBossLevelTable)
};

class NightmareBossLevelOrderTable : public KelvoTable<int, NightmareBossLevelOrderData> {
 public:
  // Init fills the map while this is false and sets it to true; setting it back makes the next Get
  // walk the rows again.
  bool IsInit = false;

  // Of several rows of one chapter, the one with the largest key.
  Row Get(int chapterId);
  void Init();

 private:
  engine::Dictionary<int, Row> byChapter_;

  DESCRIBED(NightmareBossLevelOrderTable)
};

class NightmareBossRankRewardTable : public KelvoTable<int, NightmareBossRankRewardData> {
  DESCRIBED(NightmareBossRankRewardTable)
};

class NightmareBossBattleBeforeExpTable : public KelvoTable<int, NightmareBossBattleBeforeExpData> {
  DESCRIBED(NightmareBossBattleBeforeExpTable)
};

}  // namespace Vantrel::Data::Table
