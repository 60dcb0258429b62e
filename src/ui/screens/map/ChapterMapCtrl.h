#pragma once
#include "framework/core/Holder.h"
#include "ui/screens/map/ChapterNode.h"

// A map with a fixed place for each chapter of one difficulty. Its lists go by the nodes' ordinals, from 0. It is built
// once, when it wakes.
class ChapterMapCtrl : public Holder<> {
 public:
  static constexpr const char *s_normal = "normal", *s_hard = "hard";

  std::string chapterDifficulty = s_normal;
  std::vector<engine::Ref<engine::Transform>> chapterNodePos;
  std::vector<engine::Ref<engine::SceneObject>> lines;
  engine::Ref<ChapterNodeInfo> nodeInfoPrefab;
  std::vector<float> chapterInfoUIYOffset;                  // the labels' heights
  std::vector<float> listChapterUnlockZPos;                 // where the map shows an unlocking
  std::vector<engine::Vector3> scrollPosOnSelectedChapter;  // and where the current chapter

  ChapterMaps::Nodes MapChapterIdToNode;

  void Init();
  void SetLine(int chapId, int lineIdx);
  // Scrolls to the current chapter.
  void SetPos();
  // Throws for a chapter without a node.
  int GetChapIdxById(int id) const;
  void ScrollToPosZ(float posz);
  // Both do nothing for a chapter without a node.
  void ShowUnlockChapter();
  void ShowUnlockChapterForce(int chapterId);

 protected:
  void OnWake() override;
  void OnEnable() override { SetPos(); }

  DESCRIBED(ChapterMapCtrl)
};
