#pragma once
// Between a document's cells and row models, on any thread.
#include "data/kelvo/document/KelvoTable.h"
#include "data/table/model/RowMapping.h"

namespace Ashgrove::Data::Core::Kelvo {

// In the document's order. Throws a DataConvertException that names the cell.
std::vector<DataEntry> ReadRows(const Torvane::IO::Kelvo::Core::KelvoTable& source, const RowMapping& mapping);

// Each row's values in the order of the mapping's properties: a copy, which a worker may read while the rows change.
using RowCells = std::vector<std::vector<engine::Value>>;
RowCells CellsOf(const std::vector<DataEntry>& entries, const RowMapping& mapping);

// Replaces the target's rows; when a cell is refused, they stay as they were.
void WriteRows(const RowCells& rows, const RowMapping& mapping, Torvane::IO::Kelvo::Core::KelvoTable& target);

}  // namespace Ashgrove::Data::Core::Kelvo
