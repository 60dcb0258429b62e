#pragma once
// Between a document's cells and row models, on any thread.
#include "data/kelvo/document/KelvoTable.h"
#include "data/table/model/RowMapping.h"

namespace Ashgrove::Data::Core::Kelvo {

// In the document's order. Throws a DataConvertException that names the cell.
std::vector<DataEntry> ReadRows(const Torvane::IO::Kelvo::Core::KelvoTable& source, const RowMapping& mapping);

// Replaces the target's rows; when a cell is refused, they stay as they were.
void WriteRows(const std::vector<DataEntry>& entries, const RowMapping& mapping,
               Torvane::IO::Kelvo::Core::KelvoTable& target);

}  // namespace Ashgrove::Data::Core::Kelvo
