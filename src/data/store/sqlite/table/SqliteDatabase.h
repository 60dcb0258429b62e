#pragma once
#include "data/store/sqlite/table/SqliteTable.h"

namespace Ashgrove::Data::Core::Sqlite {

// The tables of one SQLite file. It must outlast its tasks, which one that is Shared does by itself.
class SqliteDatabase : public DatabaseOf<ISqliteIO> {
 public:
  using Instance = engine::Shared<SqliteInstance>;

  // Becomes one more user of the file's shared connection. None when the file does not open.
  virtual Instance OpenDatabase();
  virtual void CloseDatabase();
  // Of the last OpenDatabase.
  virtual Instance Connection() const { return instance_; }
  // Opens, starts `work` at once, and closes when it has ended in whichever way.
  engine::Task<> WhileOpen(std::function<engine::Task<>(Instance)> work);

  // One table after another, each write in a transaction of its own. The first failure ends it as a
  // DatabaseIOException.
  virtual engine::Task<> ReadAllData();
  virtual engine::Task<> SaveAllData();
  virtual engine::Task<> FlushAllData();

 private:
  using Operation = engine::Task<> (ISqliteIO::*)(Instance);

  engine::Task<> OnAllTables(Operation operation);
  engine::Task<> InTurn(Operation operation);

  Instance instance_;

  DESCRIBED(SqliteDatabase)
};

}  // namespace Ashgrove::Data::Core::Sqlite
