#pragma once
#include <span>
#include <variant>

#include "data/store/sqlite/driver/SqliteConnection.h"

struct sqlite3_stmt;

namespace Ashgrove::Data::Core::Sqlite {

// A stored value. NULL is the empty text, and a blob is the text of its bytes.
using SqliteCell = std::variant<int64_t, double, std::string_view>;

std::string TextOf(const SqliteCell& cell);

// A prepared statement. Whoever makes, uses or destroys one holds its connection's lock.
class SqliteStatement {
 public:
  // The first statement of the text. One of nothing but blanks and comments does nothing.
  SqliteStatement(SqliteConnection& connection, std::string_view text);
  ~SqliteStatement() { End(); }
  SqliteStatement(const SqliteStatement&) = delete;

  // How much of the text it took.
  size_t Length() const { return length_; }
  size_t ParameterCount() const;
  std::vector<std::string> ColumnNames() const;

  // Starts anew with the first of these values, whose texts must last while it runs. Too few are an error.
  void Bind(std::span<const std::string_view> values);
  // False when there is no further row.
  bool Step();
  // Binds, and steps to the end.
  void Run(std::span<const std::string_view> values);
  // Of the current row; a text holds until the next step.
  SqliteCell Cell(int column) const;

 private:
  friend class SqliteConnection;

  void End();
  void RequireOpen() const;
  void Check(int result) const;

  SqliteConnection& connection_;
  sqlite3_stmt* handle_ = nullptr;
  size_t length_ = 0;
};

}  // namespace Ashgrove::Data::Core::Sqlite
