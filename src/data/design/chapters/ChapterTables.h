#pragma once
#include "data/design/DesignTable.h"
#include "data/design/chapters/ChapterRows.h"
#include "data/design/items/LocalDropItemData.h"

namespace Vantrel::Data::Table {

class ChapterTable : public KelvoTable<int, ChapterData> {
 public:
  // The normal main chapter of that id, or the last one before it, since a record may name one that the table lacks.
  Row GetMainChapterUpTo(int id) const;

  DESCRIBED(ChapterTable)
};

class LevelTable : public KelvoTable<int, LevelData> {
  DESCRIBED(LevelTable)
};

class LevelOrderTable : public KelvoTable<int, LevelOrderData> {
 public:
  using ItemsByLevel = engine::Dictionary<int, std::vector<LocalDropItemData>>;

  // Throws when the chapter has no such level.
  Row Get(int chapId, int idx) const;
  // The achievement rewards, the highest level index first. Throws DuplicateKey when two rewarded rows have one index,
  // also in different chapters.
  const ItemsByLevel& IdxToItemList();
  void Init();

 private:
  ItemsByLevel idxToItemList_;

  DESCRIBED(LevelOrderTable)
};

class MonsterTable : public KelvoTable<int, MonsterData> {
  DESCRIBED(MonsterTable)
};

}  // namespace Vantrel::Data::Table
