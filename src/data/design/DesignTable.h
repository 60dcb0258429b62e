#pragma once
#include "data/design/DesignRow.h"
#include "data/kelvo/KelvoTable.h"

// The design tables, for the main thread. Unless an operation says otherwise, one that gives a row gives none when
// there is none, and one that reads the row of an id throws AbsentValue.
namespace Vantrel::Data::Table {

using namespace Model;
using Ashgrove::Data::Core::DataTableAttribute;
using Ashgrove::Data::Core::Kelvo::KelvoTable;
using Ashgrove::Data::Core::Kelvo::KelvoTableBase;

// The row, or else one whose numbers are 0 and whose texts are empty.
template <class Row>
const Row& OrBlank(const engine::Shared<Row>& row) {
  static const Row blank{};
  return row ? *row : blank;
}

}  // namespace Vantrel::Data::Table
