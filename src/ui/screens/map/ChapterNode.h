#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class Animator;
class Material;
}  // namespace engine
class ChapterNodeInfo;
class ChapterNodeInfoNew;
struct ChapterResData;

// A chapter's model on the map. A tap on an open one queues ChapterNodeClickedEvent, and from then on no node answers
// until ChapterWinCloseEvent. It is tapped in a box of one of its own units, and its effects stand beside it, under its
// parent.
class ChapterNode : public Holder<> {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  int ChapterId = 0;
  int Idx = 0;  // from 1 on the scrolling map, from 0 on the fixed one
  engine::Shared<ChapterResData> Data;
  engine::Ref<ChapterNodeInfoNew> Infonew;  // on the scrolling map

  // The chapter's model: the plain one while it is locked, and while it is the one whose unlocking is still to be seen.
  static engine::Ref<ChapterNode> Place(int chapterId, int newUnlockChapterId, engine::Ref<engine::Transform> anchor);

  void Init(int chapterId, int idx, engine::Shared<ChapterResData> data, engine::Ref<ChapterNodeInfo> info);
  // Also registers with DragableObj, which shows and hides the label.
  void Init(int chapterId, int idx, engine::Shared<ChapterResData> data, engine::Ref<ChapterNodeInfoNew> info);
  bool IsUnLock() const;

  void Set();
  void SetBaseInfo();
  void InitUnlockEffect();
  // Each shows its mark when this is that chapter, and otherwise hides it.
  void SetCurrent();
  void SetSelect(int chapterId);
  void ShowUnlock();
  void SwitchToZoomIn() { Trigger("ZoomIn"); }
  void SwitchToZoomOut() { Trigger("ZoomOut"); }

  void OnMouseDown() override;
  void OnMouseUp() override;

 protected:
  void OnWake() override;

 private:
  void Trigger(std::string_view name);
  Object Beside(Object prefab, float height) const;
  void Mark(Object& effect, bool shown, Object normal, Object hard) const;

  Object nodeSelectedFx, nodeCurrentFx, chapterUnlockEffect, chapterUnlockModelEffect;
  engine::Ref<engine::Animator> m_Animator;
  bool isChapterWinActived = false;
  engine::Vector2 mousePos;  // of the press

  DESCRIBED(ChapterNode)
};

// What both maps do with their nodes.
namespace ChapterMaps {

using Nodes = engine::Dictionary<int, engine::Ref<ChapterNode>>;  // by chapter id

inline constexpr int Normal = 1, Hard = 2;  // the difficulties
inline constexpr float UnlockDelay = 0.5f;  // from the start of the scroll to the node

// Gives every slot of the renderers at and below the object that material.
void Paint(engine::SceneObject& object, engine::Ref<engine::Material> material);

}  // namespace ChapterMaps
