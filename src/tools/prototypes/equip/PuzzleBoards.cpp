/*
 * Shows the chip layout of the local bag and lets the player change it. A click on a grid reaches
 * the virtual OnCellClicked: one board answers with the shape of the chip there, the other edits
 * its PuzzleCtrl. Edits travel from PuzzleCtrl through Save into the bag, and Draw reads them back
 * from the bag, so Save has to run before UpdateView. Editing begins with Init and ends with Back;
 * outside these, clicks on the editing board do nothing.
 */
#include "tools/prototypes/equip/PuzzleBoards.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/widgets/items/IconView.h"

using namespace engine;

namespace Prototype {
namespace {

PlayerBag& Bag() { return PlayerModel::LocalRecord()->Bag; }

}  // namespace

void ChipBoard::OnWake() {
  Grids = GetComponentsInChildren<GridView>();
  for (const Ref<GridView>& grid : Grids) {
    // The position is read when the click comes, not when the listener is added.
    grid->Owner().GetOrAddComponent<Button>()->OnClick.Add({this, [this, grid] { OnCellClicked(grid->pos); }});
  }
}

ChipCell ChipBoard::GetFragBasePos(const Cells& cells, ChipPosType type) {
  // The way in which a better cell lies, along each axis that counts.
  constexpr ChipCell Ways[] = {{0, 0}, {-1, 0}, {-1, 0}, {0, 1}, {0, 1}, {-1, 1}, {-1, -1}, {1, 1}, {1, -1}};
  // The first cell is the starting guess, so the list may not be empty. With the way (-1, 0), an
  // anchor at (1, 0) gives way to (0, 0), as (0 - 1) * -1 is above 0. A corner piece has its
  // corner first, and no other cell beats that on both axes.
  ChipCell anchor = cells.at(0);
  if (type <= ChipPosType::S1 || type >= ChipPosType::Count) return anchor;
  const ChipCell way = Ways[static_cast<size_t>(type)];
  for (const ChipCell cell : cells) {
    if ((way.x == 0 || (cell.x - anchor.x) * way.x > 0) && (way.y == 0 || (cell.y - anchor.y) * way.y > 0))
      anchor = cell;
  }
  return anchor;
}

Ref<Transform> ChipBoard::GetEquipPos(ChipCell cell) const {
  const auto grid = std::ranges::find(Grids, cell, [](const Ref<GridView>& other) { return other->pos; });
  return grid != Grids.end() ? Ref<Transform>((*grid)->GetTransform()) : nullptr;
}

void ChipBoard::Draw() {
  DestroyAll(drawn_);
  for (const auto& [id, cells] : Bag().MapIDToChipEquipPos) {
    const Shared<Chip> chip = Bag().GetFragment(id);
    // Entries without cells are passed over too, because GetFragBasePos needs a first one.
    if (!chip || !chip->Equip || cells.empty()) continue;
    drawn_.push_back(Instantiate(chip->Equip, GetEquipPos(GetFragBasePos(cells, chip->PosType))));
  }
}

void ChipBoxCtrl::OnCellClicked(ChipCell cell) {
  if (const Shared<Chip> chip = Bag().GetChipByPos(cell)) EventManager::QueueEvent(PosChipClickedEvent(chip->PosType));
}

Ref<Fragment> PuzzleBoxCtrl::CurSelectFrag() {
  return IconView::CurSelectIcon ? IconView::CurSelectIcon->GetComponent<Fragment>() : nullptr;
}

void PuzzleBoxCtrl::Init() {
  PuzzleCtrl = Owner().GetOrAddComponent<Prototype::PuzzleCtrl>();
  PuzzleCtrl->InitPuzzle({3, 3}, {{1, 1}});
  Fragments = GetComponentsInChildren<Fragment>();
  for (const Ref<Fragment>& fragment : Fragments) {
    fragment->Init();
    const Cells* saved = Bag().MapIDToChipEquipPos.Find(fragment->ID);
    // Laid on exactly the saved cells, without trying other layings. If they are taken or off the
    // board, the fragment counts as not laid and its icon stays selectable.
    const bool lies = saved && fragment->GetFragData() && PuzzleCtrl->Lay(fragment, *saved, false);
    IconView& icon = *fragment->GetComponent<IconView>();
    lies ? icon.SetDeInteractable() : icon.SetInteractable();
    // Init runs at each opening, but a fragment gets its listener just the first time.
    if (isListenedTo_.TryAdd(fragment, true)) icon.AddBtListener({this, [this](bool) { ShowMarks(); }});
  }
  ShowMarks();
  UpdateView();
}

void PuzzleBoxCtrl::Back() {
  if (!PuzzleCtrl) return;
  // Has to come before PuzzleCtrl is dropped, since it reads the placements from there. The null
  // pointer then makes a second Back harmless to the saved layout.
  Save();
  DestroyAll(drawn_);
  Fragments.clear();
  PuzzleCtrl = nullptr;
}

void PuzzleBoxCtrl::Save() {
  Bag().MapIDToChipEquipPos.Clear();
  for (const auto& [cells, fragment] : PuzzleCtrl->PuzzleFragments)
    Bag().MapIDToChipEquipPos.TryAdd(fragment->ID, cells);
}

void PuzzleBoxCtrl::UpdateView() {
  // Drawn before the routine starts, so that the picture has the new layout.
  Draw();
  StartRoutine(
      HudHelper::CutSpriteFromScreen(BoxMin, BoxMax, [](Ref<Sprite> picture) { Bag().FragCutIcon = picture; }));
}

void PuzzleBoxCtrl::ShowMarks() {
  const Ref<Fragment> selected = PuzzleCtrl ? CurSelectFrag() : nullptr;
  for (const Ref<GridView>& grid : Grids) {
    // A trial with the same test as the click, so a mark stands exactly where a click would lay
    // the fragment. The board is not changed.
    Widgets::SetActive(grid->mark, selected && PuzzleCtrl->AddFragment(selected, grid->pos, true));
  }
}

void PuzzleBoxCtrl::OnCellClicked(ChipCell cell) {
  if (!PuzzleCtrl) return;
  if (const Ref<Fragment> selected = CurSelectFrag(); !selected) {
    // With nothing selected, a click on a covered cell takes the whole fragment off and makes its
    // icon selectable again.
    if (const Ref<Fragment> lifted = PuzzleCtrl->RemoveFragment(cell))
      lifted->GetComponent<IconView>()->SetInteractable();
  } else if (PuzzleCtrl->AddFragment(selected, cell, false)) {
    IconView::CurSelectIcon->SetDeInteractable();
    IconView::CurSelectIcon->SetDeSelect();
  }
  // The marks go out even when the fragment did not fit and is still selected.
  for (const Ref<GridView>& grid : Grids) Widgets::SetActive(grid->mark, false);
  Save();
  UpdateView();
  EventManager::QueueEvent(PuzzleGridClickedEvent());
}

DESCRIBE(GridView) { type.Inherits<Component>().Fields<&GridView::pos, &GridView::mark>(); }

DESCRIBE(ChipBoard) { type.Inherits<Component>(); }

DESCRIBE(ChipBoxCtrl) { type.Inherits<ChipBoard>(); }

DESCRIBE(PuzzleBoxCtrl) { type.Inherits<ChipBoard>().Fields<&PuzzleBoxCtrl::BoxMin, &PuzzleBoxCtrl::BoxMax>(); }

}  // namespace Prototype
