#pragma once
#include "data/store/sqlite/driver/SqliteStatement.h"
#include "engine/base/Nullable.h"

namespace Ashgrove::Data::Core::Sqlite {

class SqliteReader;

// A statement text with the values of its parameters. Running it throws when it fails.
struct SqliteCommand {
  std::string CommandText;
  std::vector<std::string> Parameters;
  engine::Shared<SqliteConnection> Connection;

  // Runs the text's first statement up to its first row.
  engine::Shared<SqliteReader> ExecuteReader() const;
  // Runs all its statements, and gives the number of rows that they changed.
  int ExecuteNonQuery() const { return Connection->Execute(CommandText, Parameters); }

  DESCRIBED(SqliteCommand)
};

// Walks the rows of a statement that is running.
class SqliteReader {
 public:
  // The caller holds the lock of the connection.
  explicit SqliteReader(SqliteCommand command);
  ~SqliteReader() { Dispose(); }

  const std::vector<std::string>& ColumnNames() const { return names_; }
  // Moves to the next row; false when there is none.
  bool Read();
  // The texts of the row that Read moved to.
  const std::vector<std::string>& Cells() const { return cells_; }
  void Dispose();

 private:
  SqliteCommand command_;
  std::optional<SqliteStatement> statement_;  // stands on the row that Read gives next; none after the last
  std::vector<std::string> names_, cells_;

  DESCRIBED(SqliteReader)
};

}  // namespace Ashgrove::Data::Core::Sqlite
