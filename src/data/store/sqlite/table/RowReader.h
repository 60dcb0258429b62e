#pragma once
#include "data/store/sqlite/driver/SqliteStatement.h"
#include "data/table/model/RowMapping.h"

namespace Ashgrove::Data::Core::Sqlite {

class QueryResult;

// What one read brought.
struct ReadRows {
  std::vector<std::string> Columns;
  std::vector<DataEntry> Entries;
};

// Makes row models from stored rows, on any thread. A mapped column that is missing is warned of for each row.
struct RowReader {
  std::string Table;
  RowMapping Mapping;

  // Like a QueryResult, it refuses two rows with one first cell.
  ReadRows Read(SqliteStatement& select) const;
  ReadRows Read(const QueryResult& result) const;
};

}  // namespace Ashgrove::Data::Core::Sqlite
