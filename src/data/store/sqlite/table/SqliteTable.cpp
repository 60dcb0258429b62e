#include "data/store/sqlite/table/SqliteTable.h"

#include "data/store/sqlite/QueryResult.h"
#include "data/store/sqlite/SqliteInstance.h"
#include "data/store/sqlite/driver/Sql.h"
#include "data/store/sqlite/table/RowReader.h"
#include "data/store/sqlite/table/RowWriter.h"
#include "data/store/sqlite/table/SqliteDatabase.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core::Sqlite {

SqliteDatabase* SqliteTableBase::Database() const { return dynamic_cast<SqliteDatabase*>(DataContext()); }

void SqliteTableBase::SetDatabase(SqliteDatabase* database) { SetDataContext(database); }

Task<> SqliteTableBase::Using(Instance instance, std::function<Task<>(Instance)> work) const {
  if (instance) return work(instance);
  if (!Database()) throw std::logic_error("the table " + TableName() + " belongs to no database yet");
  return Database()->WhileOpen(std::move(work));
}

Task<> SqliteTableBase::Store(Task<Shared<ReadRows>> reading) {
  const auto life = Watch();
  const Shared<ReadRows> rows = co_await reading;
  if (life.expired()) co_return;
  knownColumns_ = rows->Columns;
  StoreRows(rows->Entries);
}

Task<> SqliteTableBase::Select(Instance instance, std::optional<ColumnValue> condition) {
  return Using(instance, [this, condition](Instance open) {
    return Store(open->Jobs.Run([connection = open->Connection, reader = RowReader{TableName(), Mapping()}, condition] {
      const auto lock = connection->Lock();
      SqliteStatement select(*connection, Sql::Select(reader.Table) + (condition ? Sql::Where(condition->Column) : ""));
      if (condition) select.Bind(std::array{std::string_view(condition->Value)});
      return Share(reader.Read(select));
    }));
  });
}

Task<> SqliteTableBase::ReadData(Instance instance) {
  ResetInfo();
  co_await Select(instance, std::nullopt);
}

void SqliteTableBase::ReadRow(const Value& key) { Refresh(key).Detach(); }

Task<> SqliteTableBase::Refresh(Value key) {
  const Shared<DataModelBase> row = FindRow(ToDataKey(KeyType(), key));
  const ColumnValue condition{KeyProperty().NameMapping, KeyProperty().Get(*row).ToString()};
  const Task<> reading = Select(nullptr, condition);
  co_await reading;
}

Task<> SqliteTableBase::PushData(Shared<QueryResult> result) {
  // The worker gets copies, as the caller may go on to dispose of the result.
  std::vector<std::vector<std::string>> texts;
  for (const QueryResult::Row& row : result->ResultList) texts.push_back(*row);
  return Store(InBackground([reader = RowReader{TableName(), Mapping()}, columns = *result->ColumnNames,
                             texts = std::move(texts)] { return Share(reader.Read(columns, texts)); }));
}

RowWriter SqliteTableBase::NewWriter() const { return RowWriter(TableName(), Mapping(), knownColumns_); }

Task<> SqliteTableBase::Write(Instance instance, RowWriter writer) const {
  return Using(instance, [isOwn = !instance, rows = Share(std::move(writer))](Instance open) {
    return open->Jobs.Run([connection = open->Connection, isOwn, rows] {
      if (!isOwn) return rows->Write(*connection);
      SqliteTransaction transaction(*connection);
      rows->Write(*connection);
      transaction.Commit();
    });
  });
}

Task<> SqliteTableBase::SaveData(Instance instance) {
  RowWriter writer = NewWriter();
  writer.DeleteAll();
  for (const auto entries = Entries(); const DataEntry& entry : *entries) writer.Insert(*entry.Row);
  const Task<> writing = Write(instance, std::move(writer));
  co_await writing;
}

void SqliteTableBase::Merge(Changes& changes, const DataKey& key, const Change& later) {
  using enum DataChangeType;
  Change* const earlier = changes.Find(key);
  if (!earlier) {
    changes.Add(key, later);
  } else if (later.ReplacesRow || (later.Kind == Insert && earlier->Kind == Remove)) {
    *earlier = {later.Row, Insert, true};
  } else if (later.Kind == Remove && earlier->Kind != Remove) {
    *earlier = later;
  } else if (later.Row && earlier->Kind != Remove) {
    earlier->Row = later.Row;
  }
}

void SqliteTableBase::RecordModifiedAction(const Value& key, DataChangeType change) {
  const DataKey held = ToDataKey(KeyType(), key);
  Merge(buffer_, held, {FindRow(held), change});
}

Task<> SqliteTableBase::Flush(Instance instance) {
  if (buffer_.empty()) co_return;
  RowWriter writer = NewWriter();
  for (const auto& [key, change] : buffer_) {
    if (change.Kind == DataChangeType::Remove || change.ReplacesRow) writer.Delete(*change.Row);
    if (change.Kind == DataChangeType::Insert) writer.Insert(*change.Row);
    if (change.Kind == DataChangeType::Modify) writer.Update(*change.Row);
  }

  // What is recorded meanwhile belongs to the next flush.
  const auto life = Watch();
  Changes taken = std::exchange(buffer_, {});
  try {
    const Task<> writing = Write(instance, std::move(writer));
    co_await writing;
  } catch (...) {
    if (life.expired()) throw;
    for (const auto& [key, change] : buffer_) Merge(taken, key, change);
    buffer_ = std::move(taken);
    throw;
  }
}

Task<> SqliteTableBase::ApplyData(Instance) {
  throw std::runtime_error("Sqlite does not support data application in memory.");
}

std::vector<ColumnValue> SqliteTableBase::GetColumns(const Value& key, bool fromBuffer, ColumnValue& primaryKey) const {
  const DataKey held = ToDataKey(KeyType(), key);
  const Shared<DataModelBase> row = fromBuffer ? buffer_.At(held).Row : FindRow(held);
  if (!row) throw KeyNotFound();
  return NewWriter().ColumnsOf(*row, primaryKey);
}

DESCRIBE(SqliteTableBase) {
  using Self = SqliteTableBase;
  type.Inherits<DataTableBase>()
      .Property<&Self::Database, &Self::SetDatabase>()
      .Methods<&Self::ReadData, &Self::ReadRow, &Self::PushData, &Self::SaveData, &Self::RecordModifiedAction,
               &Self::Flush, &Self::ApplyData, &Self::GetColumns>();
}

}  // namespace Ashgrove::Data::Core::Sqlite
