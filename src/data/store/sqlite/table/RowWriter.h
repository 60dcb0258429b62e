#pragma once
#include "data/store/sqlite/ColumnValue.h"
#include "data/store/sqlite/driver/SqliteConnection.h"
#include "data/table/model/RowMapping.h"

namespace Ashgrove::Data::Core::Sqlite {

// Notes changes to one SQLite table with the rows' values of this moment, and then writes them on any thread.
class RowWriter {
 public:
  // It writes those of the mapped columns that the file has. Throws DataKeyNotFoundException when the key's is not one.
  RowWriter(std::string table, const RowMapping& mapping, const std::vector<std::string>& knownColumns);

  // All that take a row throw when a value is absent or has no text form.
  std::vector<ColumnValue> ColumnsOf(DataModelBase& row, ColumnValue& primaryKey) const;
  void DeleteAll() { steps_.push_back(Verb::DeleteAll); }
  void Insert(DataModelBase& row);
  void Update(DataModelBase& row);
  void Delete(DataModelBase& row);

  // Stops at the first statement that fails.
  void Write(SqliteConnection& connection) const;

 private:
  enum class Verb { DeleteAll, Insert, Update, Delete, Count };

  void Note(const DataModelProperty& column, DataModelBase& row);
  void NoteColumns(DataModelBase& row);
  std::string StatementOf(Verb verb) const;

  std::string table_;
  DataModelProperty key_;
  std::vector<DataModelProperty> columns_;
  std::vector<Verb> steps_;
  // The texts of all steps' values, one after another: thousands of rows must not cost an allocation for each value.
  std::string values_;
  std::vector<size_t> lengths_;
};

}  // namespace Ashgrove::Data::Core::Sqlite
