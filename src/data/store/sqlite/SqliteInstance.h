#pragma once
#include "data/store/JobQueue.h"
#include "data/store/sqlite/driver/SqliteConnection.h"
#include "engine/base/Nullable.h"

namespace Ashgrove::Data::Core::Sqlite {

// One open connection and the count of those who share it.
class SqliteInstance {
 public:
  engine::Shared<SqliteConnection> Connection;  // none after Dispose
  int UserCount = 1;
  JobQueue Jobs;  // the tables' work on this file

  // Both give the new count.
  int AddUser() { return ++UserCount; }
  int RemoveUser() { return --UserCount; }
  // Returns when the file is released.
  void Dispose();

  operator engine::Shared<SqliteConnection>() const { return Connection; }

  DESCRIBED(SqliteInstance)
};

}  // namespace Ashgrove::Data::Core::Sqlite
