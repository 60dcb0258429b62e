#include "data/store/sqlite/driver/SqliteStatement.h"

#include <sqlite3.h>

#include <utility>

#include "engine/base/text/Format.h"

namespace Ashgrove::Data::Core::Sqlite {

std::string TextOf(const SqliteCell& cell) {
  if (const auto* whole = std::get_if<int64_t>(&cell)) return engine::ToString(*whole);
  if (const auto* real = std::get_if<double>(&cell)) return engine::ToString(*real);
  return std::string(std::get<std::string_view>(cell));
}

SqliteStatement::SqliteStatement(SqliteConnection& connection, std::string_view text) : connection_(connection) {
  RequireOpen();
  if (text.empty()) return;
  const char* end = nullptr;
  Check(sqlite3_prepare_v2(connection.handle_, text.data(), static_cast<int>(text.size()), &handle_, &end));
  length_ = end - text.data();
  if (length_ == 0) throw SqliteError("the statement holds a zero byte");
  connection.statements_.push_back(this);
}

void SqliteStatement::End() {
  sqlite3_finalize(std::exchange(handle_, nullptr));
  std::erase(connection_.statements_, this);
}

void SqliteStatement::RequireOpen() const {
  if (!connection_.handle_) throw SqliteError("the connection is closed");
}

void SqliteStatement::Check(int result) const {
  if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE)
    throw SqliteError(sqlite3_errmsg(connection_.handle_));
}

size_t SqliteStatement::ParameterCount() const { return sqlite3_bind_parameter_count(handle_); }

std::vector<std::string> SqliteStatement::ColumnNames() const {
  std::vector<std::string> names;
  for (int i = 0; i < sqlite3_column_count(handle_); ++i) names.push_back(sqlite3_column_name(handle_, i));
  return names;
}

void SqliteStatement::Bind(std::span<const std::string_view> values) {
  const size_t count = ParameterCount();
  if (values.size() < count) throw SqliteError("the statement has more parameters than values");
  sqlite3_reset(handle_);
  for (size_t i = 0; i < count; ++i)
    Check(sqlite3_bind_text64(handle_, i + 1, values[i].data(), values[i].size(), SQLITE_STATIC, SQLITE_UTF8));
}

bool SqliteStatement::Step() {
  RequireOpen();
  const int result = handle_ ? sqlite3_step(handle_) : SQLITE_DONE;
  Check(result);
  return result == SQLITE_ROW;
}

void SqliteStatement::Run(std::span<const std::string_view> values) {
  Bind(values);
  while (Step()) continue;
}

SqliteCell SqliteStatement::Cell(int column) const {
  RequireOpen();
  switch (sqlite3_column_type(handle_, column)) {
    case SQLITE_INTEGER:
      return static_cast<int64_t>(sqlite3_column_int64(handle_, column));
    case SQLITE_FLOAT:
      return sqlite3_column_double(handle_, column);
    default:
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(handle_, column));
      return text ? std::string_view(text, sqlite3_column_bytes(handle_, column)) : std::string_view();
  }
}

}  // namespace Ashgrove::Data::Core::Sqlite
