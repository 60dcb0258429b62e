#pragma once
// What floats over a chapter's node.
#include "framework/core/Holder.h"
#include "ui/framework/screen/Wiring.h"

// On the scrolling map, as a canvas in the world. It is hidden until the map shows it.
class ChapterNodeInfoNew : public Holder<> {
 public:
  engine::Ref<engine::Label> Text_ChapterName, Text_ChapterLevel, Text_ChapterId;  // the last has the rooms completed
  engine::Ref<engine::Image> Img_ChapterProgress;
  std::vector<engine::Ref<engine::SceneObject>> Tags_ChapterType;  // from difficulty 1
  engine::Ref<engine::Button> Btn_Click;
  int chapterId = 0;

  // `idx` is the node's ordinal. An unknown chapter changes nothing.
  void Set(int ChapterId, int idx);
  void Show();
  void Hide();

 protected:
  void OnWake() override;

 private:
  void KillTweens();

  Wiring click_;

  DESCRIBED(ChapterNodeInfoNew)
};

// On the fixed map.
class ChapterNodeInfo : public engine::Component {
 public:
  engine::Ref<engine::Label> chapterIdx, chapterPro, textChapterNum;
  engine::Ref<engine::Image> chapterBg;
  engine::Ref<engine::SceneObject> starNode;

  void Set(const std::string& chapNum, int cur, int legth);
  // `idx` counts from 0. The label of a locked chapter is hidden.
  void Set(int idx, const std::string& chapterNum, int curLevel, int levelCount, bool bUnlocked);
  void SetSelect(bool isSelect);

 private:
  void Light(bool lit);

  DESCRIBED(ChapterNodeInfo)
};
