#pragma once
#include <map>

#include "data/design/DuplicateRow.h"

namespace Vantrel::Data::Table {

// A second way to a table's rows, by the values of several columns. A table fills it in Init, which its look-up runs
// while the index is empty; later changes to the rows are not seen.
template <class Ids, class Row>
class RowIndex : public std::map<Ids, engine::Shared<Row>> {
 public:
  // Throws DuplicateRow at the second row with the same ids; those before it stay.
  template <class Table, class F>
  void Fill(const Table& table, F idsOf) {
    for (const engine::Shared<Row>& row : table) {
      if (!this->try_emplace(idsOf(*row), row).second) throw DuplicateRow(table, *row);
    }
  }

  engine::Shared<Row> Find(const Ids& ids) const {
    const auto found = this->find(ids);
    return found == this->end() ? nullptr : found->second;
  }
};

}  // namespace Vantrel::Data::Table
