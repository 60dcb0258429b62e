#pragma once
#include <mutex>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/types/Described.h"

struct sqlite3;

namespace Ashgrove::Data::Core::Sqlite {

class SqliteStatement;

struct SqliteError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One open database file, for any thread. Failures are SqliteErrors.
class SqliteConnection {
 public:
  // The path is nothing but a path. A missing file is made, a missing folder is not.
  explicit SqliteConnection(const std::string& path);
  ~SqliteConnection() { Close(); }

  // Keeps all other threads out.
  [[nodiscard]] std::unique_lock<std::recursive_mutex> Lock() const { return std::unique_lock(mutex_); }

  bool IsOpen() const;
  // Waits for the thread that is using it, ends all statements and lets go of the file.
  void Close();

  // Runs each statement of the text; they take their parameters from `values` in turn. Gives the rows they changed.
  int Execute(std::string_view text, const std::vector<std::string>& values = {});

 private:
  friend class SqliteStatement;
  friend class SqliteTransaction;

  mutable std::recursive_mutex mutex_;
  sqlite3* handle_ = nullptr;
  std::vector<SqliteStatement*> statements_;

  DESCRIBED(SqliteConnection)
};

// Has the connection to itself, and is rolled back unless it was committed.
class SqliteTransaction {
 public:
  explicit SqliteTransaction(SqliteConnection& connection);
  ~SqliteTransaction();

  void Commit() { connection_.Execute("COMMIT"); }

 private:
  SqliteConnection& connection_;
  std::unique_lock<std::recursive_mutex> lock_;
};

}  // namespace Ashgrove::Data::Core::Sqlite
