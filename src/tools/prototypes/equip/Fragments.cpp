/*
 * Turns chip shapes into lists of cells and keeps the board on which they are laid. A fragment
 * takes its shape first; AddFragment then tries its layings over a cell, and Lay puts each cell
 * through CheckPos before it records the placement. Covering is the search behind both the test
 * for a free cell and the removal. InitPuzzle has to come before any laying, since it sets the
 * size and the barred cells that CheckPos goes by.
 */
#include "tools/prototypes/equip/Fragments.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"

using namespace engine;

namespace Prototype {
namespace {

struct Shape {
  Cells Pos, Offsets;
};

// By ChipPosType.
Shape ShapeOf(ChipPosType type) {
  // The type's value is the index of its row. Each offset brings another cell onto (0, 0): for
  // three in a row, (-2, 0) turns (0, 0), (1, 0), (2, 0) into (-2, 0), (-1, 0), (0, 0).
  const Shape shapes[] = {{{{0, 0}}, {{0, 0}}},
                          {{{0, 0}, {1, 0}}, {{-1, 0}}},
                          {{{0, 0}, {1, 0}, {2, 0}}, {{-1, 0}, {-2, 0}}},
                          {{{0, 0}, {0, -1}}, {{0, 1}}},
                          {{{0, 0}, {0, -1}, {0, -2}}, {{0, 1}, {0, 2}}},
                          {{{0, 0}, {1, 0}, {0, -1}}, {{-1, 0}, {0, 1}}},
                          {{{0, 0}, {1, 0}, {0, 1}}, {{0, -1}, {-1, 0}}},
                          {{{0, 0}, {-1, 0}, {0, -1}}, {{0, 1}, {1, 0}}},
                          {{{0, 0}, {-1, 0}, {0, 1}}, {{1, 0}, {0, -1}}}};
  return shapes[static_cast<size_t>(type)];
}

}  // namespace

Cells Shifted(Cells cells, ChipCell offset) {
  for (ChipCell& cell : cells) cell = {cell.x + offset.x, cell.y + offset.y};
  return cells;
}

Shared<Chip> Fragment::GetFragData() const { return PlayerModel::LocalRecord()->Bag.GetFragment(ID); }

void Fragment::TakeShape(ChipPosType shape) {
  const auto [cells, offsets] = ShapeOf(Type = shape);
  Pos = cells;
  // Init may run again on the same fragment, and without this the layings would double.
  ExPos.clear();
  for (const ChipCell offset : offsets) ExPos.push_back(Shifted(Pos, offset));
}

void PuzzleCtrl::InitPuzzle(ChipCell size, Cells unUsePos) {
  Size = size;
  UnUsePos = std::move(unUsePos);
  PuzzleFragments.clear();
}

bool PuzzleCtrl::AddFragment(Ref<Fragment> frag, ChipCell at, bool bCheck) {
  // The search stops at the first laying that fits, so at most one placement is recorded. On a
  // board three wide, a pair clicked at (2, 0) fails with (2, 0), (3, 0) and is then laid on (1,
  // 0), (2, 0).
  const auto lay = [&](const Cells& laying) { return Lay(frag, Shifted(laying, at), bCheck); };
  return lay(frag->Pos) || std::ranges::any_of(frag->ExPos, lay);
}

bool PuzzleCtrl::Lay(Ref<Fragment> frag, const Cells& cells, bool bCheck) {
  // An empty list would pass all_of, so it is refused by itself.
  if (cells.empty() || !std::ranges::all_of(cells, [this](ChipCell cell) { return CheckPos(cell); })) return false;
  if (!bCheck) PuzzleFragments.push_back({cells, frag});
  return true;
}

Ref<Fragment> PuzzleCtrl::RemoveFragment(ChipCell at) {
  const auto placed = Covering(at);
  if (placed == PuzzleFragments.end()) return nullptr;
  // Copied out before the erase, which makes the iterator invalid.
  const Ref<Fragment> lifted = placed->Piece;
  PuzzleFragments.erase(placed);
  return lifted;
}

bool PuzzleCtrl::CheckPos(ChipCell p) const {
  return p.x >= 0 && p.x < Size.x && p.y >= 0 && p.y < Size.y && std::ranges::count(UnUsePos, p) == 0 &&
         Covering(p) == PuzzleFragments.end();
}

std::vector<PuzzleCtrl::Placement>::const_iterator PuzzleCtrl::Covering(ChipCell cell) const {
  return std::ranges::find_if(PuzzleFragments,
                              [=](const Placement& placed) { return std::ranges::count(placed.Covered, cell) > 0; });
}

DESCRIBE(Fragment) { type.Inherits<Component>().Fields<&Fragment::ID>(); }

DESCRIBE(S1Fragment) { type.Inherits<Fragment>(); }
DESCRIBE(H2Fragment) { type.Inherits<Fragment>(); }
DESCRIBE(H3Fragment) { type.Inherits<Fragment>(); }
DESCRIBE(V2Fragment) { type.Inherits<Fragment>(); }
DESCRIBE(V3Fragment) { type.Inherits<Fragment>(); }
DESCRIBE(LTFragment) { type.Inherits<Fragment>(); }
DESCRIBE(LBFragment) { type.Inherits<Fragment>(); }
DESCRIBE(RTFragment) { type.Inherits<Fragment>(); }
DESCRIBE(RBFragment) { type.Inherits<Fragment>(); }

DESCRIBE(PuzzleCtrl) { type.Inherits<Component>(); }

}  // namespace Prototype
