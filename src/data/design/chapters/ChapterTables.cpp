#include "data/design/chapters/ChapterTables.h"

#include "data/design/DuplicateRow.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

Shared<ChapterData> ChapterTable::GetMainChapterUpTo(int id) const {
  constexpr int Normal = 1, Main = 1;
  Row last;
  for (const Row& row : *this) {
    const bool isCandidate = row->Difficulty == Normal && row->ChapterType == Main && row->Id <= id;
    if (isCandidate && (!last || row->Id > last->Id)) last = row;
  }
  return last;
}

DESCRIBE(ChapterTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"ChapterConfig"}); }

DESCRIBE(LevelTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"LevelDesign"}); }

Shared<LevelOrderData> LevelOrderTable::Get(int chapId, int idx) const {
  const Row found = FindFirst([&](const LevelOrderData& row) { return row.ChapterId == chapId && row.Idx == idx; });
  if (!found)
    throw std::runtime_error(Format("LevelOrder 表中不包含章节Id为【{0}】关卡序号为【{1}】的条目！！", chapId, idx));
  return found;
}

void LevelOrderTable::Init() {
  idxToItemList_.Clear();
  for (const Row& row : *this) {
    const std::string rewards = Text::Trim(row->levelAchievementRewardGroup);
    if (rewards.empty()) continue;
    if (!idxToItemList_.TryAdd(row->Idx, GameDataHelper::GetLocalDropItemFromString(rewards)))
      throw DuplicateRow(*this, *row);
  }
  std::vector<int> indexes = idxToItemList_.Keys();
  std::ranges::sort(indexes, std::greater());
  ItemsByLevel descending;
  for (const int index : indexes) descending.Add(index, std::move(idxToItemList_.At(index)));
  idxToItemList_ = std::move(descending);
}

const LevelOrderTable::ItemsByLevel& LevelOrderTable::IdxToItemList() {
  if (idxToItemList_.empty()) Init();
  return idxToItemList_;
}

DESCRIBE(LevelOrderTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"LevelOrder"})
      .Properties<&LevelOrderTable::IdxToItemList>()
      .Methods<&LevelOrderTable::Get, &LevelOrderTable::Init>();
}

DESCRIBE(MonsterTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"MonsterProperty"}); }

}  // namespace Vantrel::Data::Table
