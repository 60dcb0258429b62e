#include "data/store/sqlite/driver/SqliteConnection.h"

#include <sqlite3.h>

#include <filesystem>

#include "data/store/sqlite/driver/SqliteStatement.h"
#include "engine/base/types/Describe.h"

namespace Ashgrove::Data::Core::Sqlite {

SqliteConnection::SqliteConnection(const std::string& path) {
  if (path.empty() || path.find('\0') != std::string::npos) throw SqliteError("this is no path of a file");
  // SQLite reads options from a name that begins with "file:" or ":"; a rooted one never does.
  const std::filesystem::path rooted = std::filesystem::absolute(path);
  const int result = sqlite3_open_v2(rooted.c_str(), &handle_,
                                     SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
  if (result == SQLITE_OK) return;
  Close();
  throw SqliteError(path + ": " + sqlite3_errstr(result));
}

bool SqliteConnection::IsOpen() const {
  const auto lock = Lock();
  return handle_ != nullptr;
}

void SqliteConnection::Close() {
  const auto lock = Lock();
  while (!statements_.empty()) statements_.back()->End();
  sqlite3_close(std::exchange(handle_, nullptr));
}

int SqliteConnection::Execute(std::string_view text, const std::vector<std::string>& values) {
  const auto lock = Lock();
  const std::vector<std::string_view> texts(values.begin(), values.end());
  std::span unused = texts;
  int changed = 0;
  do {
    SqliteStatement statement(*this, text);
    text.remove_prefix(statement.Length());
    const int before = sqlite3_total_changes(handle_);
    statement.Run(unused);
    unused = unused.subspan(statement.ParameterCount());
    // The count of the last change outlasts statements that change nothing.
    if (sqlite3_total_changes(handle_) != before) changed += sqlite3_changes(handle_);
  } while (!text.empty());
  return changed;
}

SqliteTransaction::SqliteTransaction(SqliteConnection& connection) : connection_(connection), lock_(connection.Lock()) {
  connection_.Execute("BEGIN");
}

SqliteTransaction::~SqliteTransaction() {
  sqlite3* const handle = connection_.handle_;
  if (handle && !sqlite3_get_autocommit(handle)) sqlite3_exec(handle, "ROLLBACK", nullptr, nullptr, nullptr);
}

DESCRIBE(SqliteConnection) { type.Properties<&SqliteConnection::IsOpen>(); }

}  // namespace Ashgrove::Data::Core::Sqlite
