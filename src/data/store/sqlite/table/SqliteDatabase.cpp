#include "data/store/sqlite/table/SqliteDatabase.h"

#include "data/store/sqlite/DatabaseInter.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core::Sqlite {

SqliteDatabase::Instance SqliteDatabase::OpenDatabase() {
  return instance_ = DatabaseInter::I()->Connect(DatabaseName(), DatabasePathType());
}

void SqliteDatabase::CloseDatabase() { DatabaseInter::I()->Close(instance_); }

Task<> SqliteDatabase::WhileOpen(std::function<Task<>(Instance)> work) {
  const Instance instance = OpenDatabase();
  if (!instance) throw SqliteError(FullPath() + " cannot be opened");
  try {
    const Task<> working = work(instance);
    co_await working;
  } catch (...) {
    CloseDatabase();
    throw;
  }
  CloseDatabase();
}

Task<> SqliteDatabase::InTurn(Operation operation) {
  // Given no instance, a table joins the connection that is open and writes in a transaction.
  for (ISqliteIO* table : ListTables()) co_await (table->*operation)(nullptr);
}

Task<> SqliteDatabase::OnAllTables(Operation operation) {
  try {
    const Task<> working = WhileOpen([this, operation](Instance) { return InTurn(operation); });
    co_await working;
  } catch (const std::exception& error) {
    throw Exceptions::DatabaseIOException(DatabaseName(), error);
  }
}

Task<> SqliteDatabase::ReadAllData() { return OnAllTables(&ISqliteIO::ReadData); }
Task<> SqliteDatabase::SaveAllData() { return OnAllTables(&ISqliteIO::SaveData); }
Task<> SqliteDatabase::FlushAllData() { return OnAllTables(&ISqliteIO::Flush); }

DESCRIBE(SqliteDatabase) {
  using Self = SqliteDatabase;
  type.Inherits<Database>()
      .Properties<&Self::Connection>()
      .Methods<&Self::OpenDatabase, &Self::CloseDatabase, &Self::ReadAllData, &Self::SaveAllData,
               &Self::FlushAllData>();
}

}  // namespace Ashgrove::Data::Core::Sqlite
