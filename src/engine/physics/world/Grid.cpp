/*
 * Stores each box once and puts its index into the cells it stands over; usedCells_ notes each
 * filled cell once, so that Clear need not visit the whole grid.
 */
#include "engine/physics/world/Grid.h"

namespace engine::physics {

void Grid::Clear() {
  for (const size_t cell : usedCells_) {
    cells_[cell].clear();
    layerBits_[cell] = 0;
  }
  usedCells_.clear();
  items_.clear();
}

void Grid::Add(const AlignedBox& box, int layer, uint32_t id) {
  const auto index = static_cast<uint32_t>(items_.size());
  items_.push_back({box, 1u << layer, id});
  ForEachCell(box, [&](size_t cell) {
    if (cells_[cell].empty()) usedCells_.push_back(cell);
    cells_[cell].push_back(index);
    layerBits_[cell] |= 1u << layer;
  });
}

}  // namespace engine::physics
