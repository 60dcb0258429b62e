#pragma once
#include "ui/screens/map/ChapterNode.h"

DESCRIBED_ENUM(ChapterScrollUnitType, Normal_A, Normal_B);

// A segment of the scrolling map, with a line and an anchor for each of its slots. The map repeats a sequence of such
// templates; each stands at its place within one cycle.
class ChapterScrollUnit : public engine::Component {
 public:
  ChapterScrollUnitType type = ChapterScrollUnitType::Normal_A;  // for authors
  float UnitHeight = 19.2f;                                      // the length of a whole cycle
  int buildCount = 3;                                            // its slots
  std::vector<engine::Ref<engine::SceneObject>> lines;
  std::vector<engine::Ref<engine::Transform>> ChapterNodes;
  engine::Ref<ChapterNodeInfoNew> nodeInfoPrefab;

  int SortIdx = 1;       // its template's place in the sequence, from 1
  int totalUnitSum = 1;  // the sequence's length
  int newUnlockChapterId = 0;
  int curChapterBeginIdx = 0;    // the next node's ordinal
  std::vector<int> chapterIdxs;  // by slot; 0 leaves one empty
  engine::Shared<ChapterMaps::Nodes> MapChapterIdToNode;

  // Its number along the map, and that of its cycle; both from 1. Each sets the other.
  int QueueIdx() const { return mQueueIdx; }
  void SetQueueIdx(int queueIdx);
  int Index() const { return mIndex; }
  void SetIndex(int index);

  void Init(const std::vector<int>& ids, engine::Shared<ChapterMaps::Nodes> nodeMap, int queueIdx, int unitSum,
            int sortIdx, int firstOrdinal);
  void ResetTransform();
  void InitMap(const std::vector<int>& ids);
  void SetLine(int chapId);
  void CreateNode(int chapId);
  // Also takes its nodes away.
  void ResetAlllines();
  void PushToPool();

 private:
  int mQueueIdx = 0, mIndex = 0;
  engine::Dictionary<int, engine::Ref<engine::SceneObject>> LinesMap;
  engine::Dictionary<int, engine::Ref<engine::Transform>> ChapterNodeMap;

  DESCRIBED(ChapterScrollUnit)
};
