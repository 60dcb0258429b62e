#pragma once
#include "data/store/sqlite/driver/SqliteStatement.h"
#include "data/table/model/RowMapping.h"

namespace Ashgrove::Data::Core::Sqlite {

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
  ReadRows Read(std::vector<std::string> columns, const std::vector<std::vector<std::string>>& texts) const;
};

}  // namespace Ashgrove::Data::Core::Sqlite
