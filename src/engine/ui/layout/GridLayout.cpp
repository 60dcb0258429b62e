/*
 * Lays children out in lines of equal cells, where a line is a row, or a column when only the row
 * count is fixed. The wish and the arranging share the same cell counts, so the room asked for
 * matches the room used. With neither count fixed, the cells in a line follow from the current
 * width, so widths must be settled before heights are asked for.
 */
#include "engine/ui/layout/GridLayout.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"

namespace engine {

void GridLayout::SetCellSize(Vector2 size) {
  if (Accepts(*this, IsSize(size), "cell size")) ChangeLayout(cellSize_, size);
}

void GridLayout::SetSpacing(Vector2 spacing) {
  if (Accepts(*this, IsFinite(spacing), "spacing")) ChangeLayout(spacing_, spacing);
}

void GridLayout::OnWake() {
  // Each stored value is swapped for its default and sent through the setter, so a value that the
  // check refuses leaves the default.
  SetCellSize(std::exchange(cellSize_, DefaultCellSize));
  SetSpacing(std::exchange(spacing_, {}));
}

int GridLayout::CellsInLine() const {
  if (columns_ > 0 || rows_ > 0) return FillsColumns() ? rows_ : columns_;
  constexpr float Slack = 0.001f;
  // The last cell needs no gap after it, so one spacing is added to the room: 320 wide with cells
  // of 100 and gaps of 10 gives 330 / 110 = 3. The slack keeps a rounding error from costing a
  // column that just fits.
  return std::max(FloorToInt((Room(Axis2D::Horizontal) + spacing_.x + Slack) / (cellSize_.x + spacing_.x)), 1);
}

int GridLayout::CellsAlong(Axis2D axis, int members) const {
  const bool inLine = (axis == Axis2D::Vertical) == FillsColumns();
  // Ten members at four to a line take 4 cells along the line and 3 across the lines.
  return inLine ? std::min(members, CellsInLine()) : CeilToInt(double(members) / CellsInLine());
}

float GridLayout::Extent(Axis2D axis, int cells) const {
  return cells > 0 ? cells * Along(cellSize_ + spacing_, axis) - Along(spacing_, axis) : 0;
}

SizeWish GridLayout::Wish(Axis2D axis) {
  const int members = static_cast<int>(Members().size());
  const auto withPadding = [&](int cells) { return Extent(axis, cells) + GetPadding().Sum(axis); };
  if (axis == Axis2D::Horizontal && columns_ <= 0 && rows_ <= 0) {
    // At least one column, at best a near square: ten members prefer 4 columns.
    return {withPadding(1), withPadding(CeilToInt(std::sqrt(members)))};
  }
  const float size = withPadding(axis == Axis2D::Horizontal && columns_ > 0 ? columns_ : CellsAlong(axis, members));
  return {size, size};
}

void GridLayout::Arrange(Axis2D axis) {
  const std::vector<Ref<RectTransform>> members = Members();
  const int count = static_cast<int>(members.size());
  const int perLine = CellsInLine();
  const bool inLine = (axis == Axis2D::Vertical) == FillsColumns();
  for (int i = 0; i < count; ++i) {
    const int cell = inLine ? i % perLine : i / perLine;
    // A last line that is not full is aligned by its own length: with ten members at four to a
    // line, member 8 gives 10 - 8 + 0 = 2 cells, and so does member 9.
    const int cells = inLine ? std::min(perLine, count - i + cell) : CellsAlong(axis, count);
    const float start = (Room(axis) - Extent(axis, cells)) * Lead(axis);
    Put(*members[i], axis, start + cell * Along(cellSize_ + spacing_, axis), Along(cellSize_, axis));
  }
}

DESCRIBE(GridLayout) {
  using G = GridLayout;
  type.Inherits<LayoutGroup>()
      .Field<&G::cellSize_, &G::SetCellSize>("CellSize")
      .Field<&G::spacing_, &G::SetSpacing>("Spacing")
      .Field<&G::columns_, &G::SetColumns>("Columns")
      .Field<&G::rows_, &G::SetRows>("Rows");
}

}  // namespace engine
