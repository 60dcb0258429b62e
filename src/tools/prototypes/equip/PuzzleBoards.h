#pragma once
// The board of three by three cells, without its centre, on which chips are laid. The local bag keeps the layout; an
// entry whose chip the bag lacks is skipped.
#include "tools/prototypes/SharedViews.h"
#include "tools/prototypes/equip/Fragments.h"

namespace Prototype {

class GridView : public engine::Component {
 public:
  ChipCell pos;
  ObjectRef mark;  // shown where the selected fragment may be laid

  DESCRIBED(GridView)
};

// The cells below its object, and the chips that are drawn on them.
class ChipBoard : public engine::Component {
 public:
  std::vector<engine::Ref<GridView>> Grids;

  // The cell from which a chip is drawn: a row's leftmost, a column's top, a corner piece's corner.
  static ChipCell GetFragBasePos(const Cells& cells, ChipPosType type);
  engine::Ref<engine::Transform> GetEquipPos(ChipCell cell) const;

 protected:
  void OnWake() override;
  virtual void OnCellClicked(ChipCell) {}
  // The saved layout, in place of what was drawn.
  void Draw();

  std::vector<ObjectRef> drawn_;

  DESCRIBED(ChipBoard)
};

// To look at: a click on a chip queues its shape.
class ChipBoxCtrl : public ChipBoard {
 public:
  void InitBox() { Draw(); }

 protected:
  void OnStart() override { InitBox(); }
  void OnCellClicked(ChipCell cell) override;

  DESCRIBED(ChipBoxCtrl)
};

// To edit: a click lays the selected fragment, or lifts one.
class PuzzleBoxCtrl : public ChipBoard {
 public:
  engine::Ref<engine::Transform> BoxMin, BoxMax;  // the corners of its picture
  std::vector<engine::Ref<Fragment>> Fragments;
  engine::Ref<Prototype::PuzzleCtrl> PuzzleCtrl;

  static engine::Ref<Fragment> CurSelectFrag();
  // From the saved layout.
  void Init();
  // Saves, and empties the board.
  void Back();
  void Save();
  // Draws it, and keeps a picture of it in the bag.
  void UpdateView();

 protected:
  void OnCellClicked(ChipCell cell) override;

 private:
  void ShowMarks();

  engine::Dictionary<engine::Ref<Fragment>, bool> isListenedTo_;

  DESCRIBED(PuzzleBoxCtrl)
};

}  // namespace Prototype
