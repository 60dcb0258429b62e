#pragma once
// The chips as shapes of one to three cells. x grows to the right, y upwards.
#include "data/player/Chip.h"
#include "engine/scene/Component.h"

namespace Prototype {

using Cells = std::vector<ChipCell>;

Cells Shifted(Cells cells, ChipCell offset);

// On a chip's icon, beside its IconView.
class Fragment : public engine::Component {
 public:
  int ID = 0;  // of its chip in the bag
  ChipPosType Type = ChipPosType::S1;
  Cells Pos;                 // around the first, which is (0, 0)
  std::vector<Cells> ExPos;  // the same with another cell on (0, 0)

  virtual void Init() {}
  // None when the bag lacks it.
  engine::Shared<Chip> GetFragData() const;

 protected:
  void TakeShape(ChipPosType shape);

  DESCRIBED(Fragment)
};

template <ChipPosType Shape>
class FragmentOf : public Fragment {
 public:
  void Init() override { TakeShape(Shape); }
};

// clang-format off
class S1Fragment : public FragmentOf<ChipPosType::S1> { DESCRIBED(S1Fragment) };
class H2Fragment : public FragmentOf<ChipPosType::H2> { DESCRIBED(H2Fragment) };
class H3Fragment : public FragmentOf<ChipPosType::H3> { DESCRIBED(H3Fragment) };
class V2Fragment : public FragmentOf<ChipPosType::V2> { DESCRIBED(V2Fragment) };
class V3Fragment : public FragmentOf<ChipPosType::V3> { DESCRIBED(V3Fragment) };
class LTFragment : public FragmentOf<ChipPosType::LT> { DESCRIBED(LTFragment) };
class LBFragment : public FragmentOf<ChipPosType::LB> { DESCRIBED(LBFragment) };
class RTFragment : public FragmentOf<ChipPosType::RT> { DESCRIBED(RTFragment) };
class RBFragment : public FragmentOf<ChipPosType::RB> { DESCRIBED(RBFragment) };
// clang-format on

// Which cells are taken, and by whom.
class PuzzleCtrl : public engine::Component {
 public:
  struct Placement {
    Cells Covered;
    engine::Ref<Fragment> Piece;
  };

  ChipCell Size;
  std::vector<Placement> PuzzleFragments;

  // An empty board.
  void InitPuzzle(ChipCell size, Cells unUsePos);
  // In the first of its layings over that cell that fits. With `bCheck` it only tells whether one does.
  bool AddFragment(engine::Ref<Fragment> frag, ChipCell at, bool bCheck);
  bool Lay(engine::Ref<Fragment> frag, const Cells& cells, bool bCheck);
  // The one that covered the cell, or none.
  engine::Ref<Fragment> RemoveFragment(ChipCell at);
  // Whether the cell is on the board and free.
  bool CheckPos(ChipCell p) const;

 private:
  std::vector<Placement>::const_iterator Covering(ChipCell cell) const;

  Cells UnUsePos;

  DESCRIBED(PuzzleCtrl)
};

}  // namespace Prototype
