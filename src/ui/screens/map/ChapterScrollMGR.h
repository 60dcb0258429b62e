#pragma once
#include "engine/tween/Tween.h"
#include "framework/core/Holder.h"
#include "ui/screens/map/ChapterScrollUnit.h"
#include "ui/screens/map/ScrollData.h"

class DragableObj;
struct UIUpdateEvent;

// The segments that a difficulty's map uses in turn.
struct ChapterModeData {
  int m_Mode = ChapterMaps::Normal;
  std::vector<engine::Ref<ChapterScrollUnit>> unitCombineTemp;

  DESCRIBED(ChapterModeData)
};

// The main chapters of one difficulty as a long map, which moves along z. Three of its segments are alive at a time. It
// is built when it wakes, so its DragableObj stands before it.
class ChapterScrollMGR : public Holder<> {
 public:
  // One segment, alive or not.
  struct ChapterUnitData {
    std::vector<int> chapterIdxs;
    engine::Ref<ChapterScrollUnit> ScrollUnitPrefab, ScrollUnitInstance;
    int SortIdx = 1;               // its template's place in the sequence
    int queueIdx = 1;              // its number along the map
    int lastChapterSortorder = 0;  // the slots up to its last chapter

    // The ordinal of its first chapter.
    int beginChapterSortorder() const;
  };

  engine::Ref<engine::SceneObject> Prefab_Map_Normal, Prefab_Map_Hard;  // the backgrounds
  engine::Ref<DragableObj> DragHandler;
  engine::Ref<engine::Transform> parent;  // of the segments
  std::vector<ChapterModeData> chapterModeDataMap;
  std::vector<float> listChapterUnlockZPos;                 // by ordinal: how far an open chapter lets the map go
  std::vector<engine::Vector3> scrollPosOnSelectedChapter;  // from ordinal 1: where it shows the current one
  float unitDistance = 10;                                  // a segment's length
  float detectRange = 0.05f;                                // the share of that to pass before a further shift
  float MinIgnoreOffset = 0.01f;                            // a smaller move shifts nothing

  int CurSelectMode = ChapterMaps::Normal;
  engine::Shared<ChapterMaps::Nodes> MapChapterIdToNode = engine::Share(ChapterMaps::Nodes());  // the living ones
  ScrollData<engine::Shared<ChapterUnitData>> CurUnitScrollData;

  // None until a map has woken.
  static engine::Ref<ChapterScrollMGR> Instance();

  // Builds the map anew. Throws for a difficulty without segments.
  void Init(int modename);
  std::optional<ChapterModeData> GetModeData(int mode) const;
  // Adds the segments for these chapters. The map's first slot stays empty.
  void InitChapterScrollUnit(const std::vector<int>& chapters);

  // Scrolls to the shown difficulty's current chapter.
  void SetPos();
  void ScrollToPosZ(float posz, engine::Callback<> endCall = nullptr);
  // Lets the map be dragged as far as its furthest open chapter.
  void SetUpScrollRange();
  // The ordinal, from 1. Without a living node, a warning and 0.
  int GetChapIdxById(int id) const;
  // Both do nothing for a chapter without a living node.
  void ShowUnlockChapter();
  void ShowUnlockChapterForce(int chapterId);
  // Lets the living segments follow the map's position.
  void DetectScroll();

 protected:
  void OnWake() override;
  void OnEnable() override { SetUpScrollRange(); }
  void OnFrame() override { DetectScroll(); }

 private:
  void UIUpdateHandler(const UIUpdateEvent& event);
  int CurrentChapter() const;
  bool ShowUnit(const engine::Shared<ChapterUnitData>& unit) const;
  static void HideUnit(ChapterUnitData& unit);

  std::vector<engine::Ref<ChapterScrollUnit>> unitCombineTemp;
  float _lastPosz = 0;
  engine::Tween scroll_;

  DESCRIBED(ChapterScrollMGR)
};
