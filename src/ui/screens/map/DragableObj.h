#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

class ChapterNode;

DESCRIBED_ENUM(DragAxis, XAxis, ZAxis, Both);

// Lets one finger drag the chapter map, and shows the labels of the nodes that lie between its two lines. It holds
// still from a node's click, or ChapterNodeDragIgnoreEvent, until ChapterWinCloseEvent.
class DragableObj : public Holder<> {
 public:
  DragAxis axis = DragAxis::ZAxis;
  float dragSpeed = 0.5f;  // a pixel moves it by this times the fixed step
  engine::Ref<engine::SceneObject> ShowLineDown, ShowLineUp;

  engine::Vector3 min, max;  // of its position
  bool isInter = true;
  std::vector<engine::Ref<ChapterNode>> detectObjs;
  std::vector<bool> detectObjFlags;  // whose label is shown

  // The one that woke last. Without one, an error is logged.
  static engine::Ref<DragableObj> Instance();

  // Its label counts as hidden.
  void Register(engine::Ref<ChapterNode> node);
  void ResetRange();
  void CheckPos();

 protected:
  void OnWake() override;
  void OnFixedStep() override;
  void OnFrame() override;

 private:
  void Follow(engine::Vector2 pixels);

  engine::Vector2 lastPos;

  DESCRIBED(DragableObj)
};
