#pragma once
// What the bag and the decomposition window share.
#include "game/progress/RecordView.h"
#include "ui/framework/screen/Widgets.h"

namespace ArmorGrid {

using Armors = std::vector<engine::Shared<Internet::Data::Armor>>;

// A grid shows at least so many cells.
inline constexpr size_t CellCount = 30;

// The bag's armors: the best quality first, then by part, then by id.
Armors Sorted();
bool IsWorn(const Internet::Data::Armor& armor);

// A cell for each entry, and empty ones after them.
template <class Cell, class Entry, class Fill>
void FillCells(const engine::Ref<engine::Transform>& grid, std::vector<engine::Shared<Entry>> entries, Fill fill) {
  if (!entries.empty()) entries.resize(std::max(entries.size(), CellCount));
  Widgets::FillRows<Cell>(grid, entries, [&](Cell& cell, const engine::Shared<Entry>& entry) {
    entry ? fill(cell, entry) : cell.SetNull();
  });
}

}  // namespace ArmorGrid
