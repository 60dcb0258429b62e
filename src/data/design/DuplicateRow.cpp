#include "data/design/DuplicateRow.h"

#include "engine/base/text/Format.h"

using engine::Format;

namespace Vantrel::Data::Table {

std::string NameOf(const DataTableBase& table, const DataModelBase& row) {
  return Format("{0}, row {1}", table.TableName(), table.KeyProperty().Get(row));
}

DuplicateRow::DuplicateRow(const DataTableBase& table, const DataModelBase& row)
    : text_(Format("{0}: {1}", NameOf(table, row), DuplicateKey::what())) {}

}  // namespace Vantrel::Data::Table
