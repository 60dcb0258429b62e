#pragma once
#include "data/store/sqlite/ColumnValue.h"
#include "data/table/Database.h"

namespace Ashgrove::Data::Core {

namespace Sqlite {
class QueryResult;
class RowWriter;
class SqliteDatabase;
class SqliteInstance;
struct ReadRows;
}  // namespace Sqlite

class ISqliteIO : public IDatabaseIO<Sqlite::SqliteInstance> {
 public:
  virtual Sqlite::SqliteDatabase* Database() const = 0;
  virtual void SetDatabase(Sqlite::SqliteDatabase* database) = 0;

 protected:
  ~ISqliteIO() = default;
};

namespace Sqlite {

// The rows of the SQLite table of its name, which must exist. It writes the columns that its last read found, so one
// that was never read cannot write.
//
// Without an instance an operation opens the table's database itself, and a write is one transaction. With an instance,
// transactions are the caller's business. A write takes the rows' values when it is called.
class SqliteTableBase : public DataTableBase, public ISqliteIO {
 public:
  using Instance = engine::Shared<SqliteInstance>;

  SqliteDatabase* Database() const override;
  void SetDatabase(SqliteDatabase* database) override;

  // Empties the table at once and then fills it; nobody is told.
  engine::Task<> ReadData(Instance instance) override;
  // Replaces one held row by the file's, some frames later. A failure is only logged.
  virtual void ReadRow(const engine::Value& key);
  // Adds the rows that a query holds at the call.
  engine::Task<> PushData(engine::Shared<QueryResult> result);

  // Rewrites the SQLite table. The recorded changes stay recorded.
  engine::Task<> SaveData(Instance instance) override;
  // Notes a change for Flush; the table notes none by itself. Record a removal while the row is still held.
  virtual void RecordModifiedAction(const engine::Value& key, DataChangeType change);
  // Writes the recorded changes. When that fails, they stay recorded.
  engine::Task<> Flush(Instance instance) override;
  // Always throws.
  engine::Task<> ApplyData(Instance instance) override;

  // What would be written of the held row, or of the recorded one.
  std::vector<ColumnValue> GetColumns(const engine::Value& key, bool fromBuffer, ColumnValue& primaryKey) const;

 protected:
  using DataTableBase::DataTableBase;

 private:
  struct Change {
    engine::Shared<DataModelBase> Row;
    DataChangeType Kind = DataChangeType::Modify;
    bool ReplacesRow = false;  // an insert that took the place of a removal
  };
  using Changes = engine::Dictionary<DataKey, Change>;

  static void Merge(Changes& changes, const DataKey& key, const Change& later);

  RowWriter NewWriter() const;
  engine::Task<> Using(Instance instance, std::function<engine::Task<>(Instance)> work) const;
  engine::Task<> Select(Instance instance, std::optional<ColumnValue> condition);
  engine::Task<> Refresh(engine::Value key);
  engine::Task<> Store(engine::Task<engine::Shared<ReadRows>> reading);
  engine::Task<> Write(Instance instance, RowWriter writer) const;

  Changes buffer_;
  std::vector<std::string> knownColumns_;

  DESCRIBED(SqliteTableBase)
};

// DESCRIBE(ScoreTable) { type.Inherits<SqliteTableBase>().Attribute(DataTableAttribute{"Scores"}); }
template <class TKey, class TVal>
using SqliteTable = DataTable<TKey, TVal, SqliteTableBase>;

}  // namespace Sqlite
}  // namespace Ashgrove::Data::Core
