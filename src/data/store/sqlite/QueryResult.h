#pragma once
#include "data/table/DataRow.h"
#include "engine/base/Callback.h"
#include "engine/base/async/Task.h"

namespace Ashgrove::Data::Core::Sqlite {

class SqliteReader;

// All rows of a statement as text cells, with a cursor over them.
class QueryResult {
 public:
  using Row = engine::Shared<DataRow>;

  std::vector<Row> ResultList;
  engine::Dictionary<std::string, Row> ResultDictionary;  // by the first cell
  DataRow::Names ColumnNames = engine::Share(std::vector<std::string>());

  // Reads all rows, whichever way `async` asks for, and releases the reader. Throws without a reader.
  explicit QueryResult(const engine::Shared<SqliteReader>& reader, bool async = false);

  // Without a reader nothing changes. Two rows with one first cell, or two columns of one name, throw DuplicateKey.
  void Set(const engine::Shared<SqliteReader>& reader);
  engine::Task<> SetAsync(engine::Shared<SqliteReader> reader);
  static std::vector<std::string> GetColumnNames(const engine::Shared<SqliteReader>& reader);

  int Count() const { return static_cast<int>(ResultList.size()); }
  // Behind the last row or cell these give none or the empty text; a negative index throws std::out_of_range.
  Row operator[](int row) const { return row < Count() ? ResultList.at(row) : nullptr; }
  std::string Cell(int row, int cell) const;
  engine::Optional<std::string> GetByName(int row, const std::string& column) const;
  Row operator[](const std::string& firstCell) const { return ResultDictionary.ValueOr(firstCell); }
  void ForEach(const engine::Callback<Row>& action) const;

  // The result is its own cursor, and only Reset rewinds it.
  QueryResult& GetEnumerator() { return *this; }
  bool MoveNext() { return ++cursor_ < Count(); }
  Row Current() const { return ResultList.at(cursor_); }
  void Reset() { cursor_ = -1; }

  // Also empties the rows that others still hold.
  void Dispose();

 private:
  int cursor_ = -1;

  DESCRIBED(QueryResult)
};

}  // namespace Ashgrove::Data::Core::Sqlite
