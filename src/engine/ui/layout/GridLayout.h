#pragma once
#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

// Children in cells of one size, row by row; or column by column when the number of rows is fixed.
class GridLayout : public LayoutGroup {
 public:
  Vector2 CellSize() const { return cellSize_; }
  void SetCellSize(Vector2 size);
  Vector2 Spacing() const { return spacing_; }
  void SetSpacing(Vector2 spacing);
  // With both 0, as many columns as fit. Columns count before rows.
  int Columns() const { return columns_; }
  void SetColumns(int columns) { ChangeLayout(columns_, columns); }
  int Rows() const { return rows_; }
  void SetRows(int rows) { ChangeLayout(rows_, rows); }

  SizeWish Wish(Axis2D axis) override;
  void Arrange(Axis2D axis) override;

 protected:
  void OnWake() override;

 private:
  static constexpr Vector2 DefaultCellSize{100, 100};

  bool FillsColumns() const { return columns_ <= 0 && rows_ > 0; }
  // The cells of a row, or of a column when those are filled.
  int CellsInLine() const;
  int CellsAlong(Axis2D axis, int members) const;
  float Extent(Axis2D axis, int cells) const;

  Vector2 cellSize_ = DefaultCellSize;
  Vector2 spacing_;
  int columns_ = 0;
  int rows_ = 0;

  DESCRIBED(GridLayout)
};

}  // namespace engine
