#pragma once
// What the bag and the decomposition window share.
#include "game/progress/RecordView.h"
#include "ui/framework/screen/ScrolledRows.h"

namespace ArmorGrid {

using Armors = std::vector<engine::Shared<Internet::Data::Armor>>;

// A grid shows at least so many cells, and makes at most so many at once.
inline constexpr size_t CellCount = 30, CellsAtOnce = 100;

// The bag's armors: the best quality first, then by part, then by id.
Armors Sorted();
bool IsWorn(const Internet::Data::Armor& armor);

// A cell for each entry, and empty ones after them. The grid keeps `fill`, for the cells that scrolling brings.
template <class Cell, class Entry, class Fill>
void FillCells(const engine::Ref<engine::Transform>& grid, std::vector<engine::Shared<Entry>> entries, Fill fill) {
  if (!entries.empty()) entries.resize(std::max(entries.size(), CellCount));
  ScrolledRows::Fill<Cell>(
      grid, std::move(entries), CellsAtOnce,
      [fill](Cell& cell, const engine::Shared<Entry>& entry) { entry ? fill(cell, entry) : cell.SetNull(); });
}

}  // namespace ArmorGrid
