#pragma once
#include "data/kelvo/document/KelvoColumnMetadata.h"
#include "data/kelvo/document/bytes/Parts.h"

namespace Torvane::IO::Kelvo::Core {

// A table's cells as the file holds them, row by row: a few bytes for each where a KelvoRow needs a hundred.
struct PackedRows {
  std::string Bytes;  // regular parts
  size_t Start = 0;   // of the first cell
  size_t Count = 0;

  Utilities::PartReader Cells() const { return Utilities::PartReader(std::string_view(Bytes).substr(Start)); }
  // Tests every cell against its column's type and constraints. Throws a KelvoException that names the cell.
  void AssertValid(std::string_view table, const KelvoColumns& columns) const;
};

}  // namespace Torvane::IO::Kelvo::Core
