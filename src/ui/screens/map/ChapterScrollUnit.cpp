/*
 * Fills one pooled map segment with lines and chapter nodes, and empties it again before it goes
 * back to the pool. Init takes the ids and numbering, places the segment and has InitMap pair each
 * id with the line and anchor of its slot. Nodes are also entered in the dictionary shared with
 * the map, so the way out has to remove them there as well.
 */
#include "ui/screens/map/ChapterScrollUnit.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/screens/map/ChapterLabels.h"

using namespace engine;

namespace {
const StaticChapterConfig& Materials() { return StaticDataUtils::Instance()->GameBaseData->chapterConfig; }
}  // namespace

// Turns the number along the map into the round of templates it falls in. With three templates,
// number 8 at place 2 gives (8 - 2) / 3 + 1 = 3, and SetIndex(3) leads back to 2 + 3 * 2 = 8. Both
// need SortIdx and totalUnitSum beforehand.
void ChapterScrollUnit::SetQueueIdx(int queueIdx) {
  mQueueIdx = queueIdx;
  mIndex = (queueIdx - SortIdx) / totalUnitSum + 1;
}

void ChapterScrollUnit::SetIndex(int index) {
  mIndex = index;
  mQueueIdx = SortIdx + totalUnitSum * (index - 1);
}

void ChapterScrollUnit::Init(const std::vector<int>& ids, Shared<ChapterMaps::Nodes> nodeMap, int queueIdx, int unitSum,
                             int sortIdx, int firstOrdinal) {
  chapterIdxs = ids;
  // InitMap hands out ordinals from this value, so it must be set anew before each filling.
  curChapterBeginIdx = firstOrdinal;
  newUnlockChapterId = ChapterSystem::Instance().GetFirstUnlockChapterId();
  MapChapterIdToNode = std::move(nodeMap);
  SortIdx = sortIdx;
  totalUnitSum = unitSum;
  SetQueueIdx(queueIdx);
  ResetTransform();
  InitMap(chapterIdxs);
}

void ChapterScrollUnit::ResetTransform() {
  // UnitHeight spans a whole round: at 30, round 3 stands at z 60. Templates of one round with the
  // same UnitHeight get the same z, so this doesn't set them apart.
  GetTransform().SetLocalPosition({0, 0, UnitHeight * static_cast<float>(mIndex - 1)});
}

void ChapterScrollUnit::InitMap(const std::vector<int>& ids) {
  for (size_t slot = 0; slot < lines.size(); ++slot) {
    // A slot beyond the ids counts as empty, and its line is hidden.
    const int id = slot < ids.size() ? ids[slot] : 0;
    lines[slot]->SetActive(id > 0);
    if (id <= 0) continue;
    // Both entries must be in place before SetLine and CreateNode, which look the chapter up in
    // them.
    LinesMap.Set(id, lines[slot]);
    ChapterNodeMap.Set(id, ChapterNodes.at(slot));
    SetLine(id);
    CreateNode(id);
  }
}

void ChapterScrollUnit::SetLine(int chapId) {
  const Shared<ChapterResData> chapter = ChapterSystem::MapChapterIdToData.ValueOr(chapId);
  if (!chapter || !LinesMap.Contains(chapId)) return;
  const Ref<Material> open = chapter->difficulty == ChapterMaps::Normal ? Materials().chapterComplteLineMat
                                                                        : Materials().chapterComplteHardLineMat;
  ChapterMaps::Paint(*LinesMap.At(chapId),
                     ChapterSystem::Instance().IsChapterAccess(chapId) ? open : Materials().chapterNormalLineMat);
}

void ChapterScrollUnit::CreateNode(int chapId) {
  const Shared<ChapterResData> chapter = ChapterSystem::MapChapterIdToData.At(chapId);
  const Ref<Transform> anchor = ChapterNodeMap.At(chapId);
  const Ref<ChapterNode> node = ChapterNode::Place(chapId, newUnlockChapterId, anchor);
  // Each node takes the next ordinal, so nodes have to be created in slot order.
  node->Init(chapId, curChapterBeginIdx++, chapter, Instantiate(nodeInfoPrefab, anchor));
  if (!node->IsUnLock()) {
    // Reaches the model only: the label and effects hang from the anchor, beside the node.
    ChapterMaps::Paint(node->Owner(),
                       StaticDataUtils::Instance()->GameBaseData->GetChapterLockModelMat(chapter->difficulty));
  }
  node->Set();
  MapChapterIdToNode->Set(chapId, node);
}

// Undoes InitMap, so that the next user of the segment finds plain, visible lines and empty
// anchors.
void ChapterScrollUnit::ResetAlllines() {
  for (const Ref<SceneObject>& line : lines) {
    ChapterMaps::Paint(*line, Materials().chapterNormalLineMat);
    line->SetActive(true);
  }
  for (const auto& [id, anchor] : ChapterNodeMap) {
    // Takes away the node together with its label and effects, which are all children of the
    // anchor.
    GameHelper::ClearParentChilds(anchor);
    MapChapterIdToNode->Remove(id);
  }
  // Cleared last, since the loop above still needs the ids and anchors.
  LinesMap.Clear();
  ChapterNodeMap.Clear();
}

void ChapterScrollUnit::PushToPool() {
  GetTransform().SetLocalPosition(Vector3::Zero);
  // Must come before the recycling, while the segment still knows which chapters to take out of
  // the shared dictionary.
  ResetAlllines();
  ObjectPool::Instance().RecycleObj(Owner(), true);
}

DESCRIBE(ChapterScrollUnit) {
  using T = ChapterScrollUnit;
  type.Inherits<Component>()
      .Fields<&T::type, &T::UnitHeight, &T::buildCount, &T::lines, &T::ChapterNodes, &T::nodeInfoPrefab>()
      .State<&T::SortIdx, &T::totalUnitSum, &T::newUnlockChapterId, &T::curChapterBeginIdx, &T::chapterIdxs,
             &T::MapChapterIdToNode>()
      .Property<&T::QueueIdx, &T::SetQueueIdx>()
      .Property<&T::Index, &T::SetIndex>()
      .Methods<&T::ResetTransform, &T::InitMap, &T::SetLine, &T::CreateNode, &T::ResetAlllines, &T::PushToPool>();
}
