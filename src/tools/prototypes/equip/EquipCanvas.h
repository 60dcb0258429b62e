#pragma once
// The equipment screen: the slots on one panel, and on the other the chip board or a slot's item box. Its small views
// are given their arguments but show nothing of them.
#include "battle/core/EquipEnums.h"
#include "tools/prototypes/SharedViews.h"

class IconView;

namespace engine {
class ScrollView;
}

namespace Prototype {

DESCRIBED_ENUM(EquipViewType, EquipShow, ItemShift);
DESCRIBED_ENUM(ItemType, Equip, Puzzle);

// One slot, on a toggle.
class EquipUnitView : public HudView {
 public:
  PartType type = PartType::None;
  engine::Ref<Prototype::PropLineView> PropLineView;
  engine::Ref<::IconView> IconView;

  DESCRIBED(EquipUnitView)
};

class ItemBoxView : public HudView {
 public:
  ItemType BoxType = ItemType::Puzzle;
  engine::Ref<Prototype::PropLineView> PropLineView;
  engine::Ref<IconView> EquipIconView;
  ImageRef SelectItem;
  LabelRef Title, Describe_;
  engine::Ref<engine::ScrollView> ItemView;
  std::vector<ObjectRef> Frags;

  using HudView::Init;
  void Init(ItemType boxType) { BoxType = boxType; }
  void ClearPropLine();
  void ClearEquipIcon();
  void ClearFrags() { DestroyAll(Frags); }

  DESCRIBED(ItemBoxView)
};

class PlayerPropView : public HudView {
 public:
  engine::Ref<Prototype::PropLineView> PropLineView;
  engine::Ref<engine::Toggle> OtherPropIcon;
  ObjectRef SubPropGroup;

  void UpdateUIRect();
  void Clear();

  DESCRIBED(PlayerPropView)
};

class EquipCanvasView : public CanvasView {
 public:
  engine::Ref<Prototype::ItemBoxView> ItemBoxView;
  engine::Ref<Prototype::PlayerPropView> PlayerPropView;
  std::vector<engine::Ref<EquipUnitView>> EquipUnitViews;
  ButtonRef Puzzle, Mask;
  ImageRef Cut;  // the board's picture

  void Refresh(const engine::Args& args) override;
  void SetPuzzleCut();
  void SetEquipViews();
  void InitItemView(ItemType boxType, const engine::Args& parameters);

  DESCRIBED(EquipCanvasView)
};

class EquipCanvasCtrl : public CtrlOf<EquipCanvasView> {
 public:
  ObjectRef EquipPanel, PuzzlePanel, PuzzleBox;
  EquipViewType CurViewType = EquipViewType::EquipShow;

  void InitState() override;
  void AddListeners() override;

  void OnClickPuzzle();
  void OnToggleEquip(PartType slot);
  // One step back: it drops the selection, or else leaves the panel.
  void OnClickMask();
  void ReturnToEquipPanel();

 private:
  void FadeOver(ObjectRef from, ObjectRef to, engine::Callback<> between, engine::Callback<> after);
  void OpenPuzzlePanel(bool withBoard, engine::Callback<> after);

  DESCRIBED(EquipCanvasCtrl)
};

}  // namespace Prototype
