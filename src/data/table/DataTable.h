#pragma once
#include "data/table/DataDictionary.h"
#include "data/table/model/DataAttributes.h"

namespace Ashgrove::Data {
class Database;
}

namespace Ashgrove::Data::Core {

// The part of a table that needs no template. A back-end derives its own such part from it; see KelvoTable.
// The table's name is the DataTableAttribute of its description.
class DataTableBase : public DataDictionaryBase, public IDataListener {
 public:
  ~DataTableBase() override;

  // Empty when neither the class nor a base has one.
  std::string TableName() const;
  void SetTableName(std::string name) { tableName_ = std::move(name); }

  const RowMapping& Mapping() const { return mapping_; }
  const std::vector<DataModelProperty>& KnownProperties() const { return mapping_.KnownProperties; }
  const DataModelProperty& KeyProperty() const { return mapping_.KeyProperty; }

  Database* DataContext() const { return database_; }
  void SetDataContext(Database* database) { database_ = database; }

  // Receivers are called in this order, on the thread that makes the change.
  void RegistDataEvent(IDataBinder& receiver) override;
  void RemoveDataEvent(IDataBinder& receiver) override;
  void NotifyDataChange(const engine::Value& key) override;

  // Also binds the row to this table.
  DataChangeType SetRow(const DataKey& key, const engine::Shared<DataModelBase>& row, bool notify) override;
  // The receivers hear of it first, also when the key is not held.
  void RemoveRow(const DataKey& key) override;
  // Binds and stores the rows of a read, which Mapping() made. A later row wins; nobody is told.
  void StoreRows(const std::vector<DataEntry>& entries);

 protected:
  DataTableBase(const engine::TypeInfo& keyType, const engine::TypeInfo& rowType,
                decltype(RowMapping::NewRows) newRows);

 private:
  void Tell(const DataKey& key, DataChangeType change) const;

  RowMapping mapping_;
  std::optional<std::string> tableName_;
  Database* database_ = nullptr;
  std::vector<IDataBinder*> receivers_;

  DESCRIBED(DataTableBase)
};

// Making one throws when TVal has no key, or more than one.
template <class TKey, class TVal, class Base = DataTableBase>
class DataTable : public DataDictionary<TKey, TVal, Base> {
 public:
  DataTable() : DataDictionary<TKey, TVal, Base>(engine::TypeOf<TKey>(), TVal::StaticType(), &NewRows) {}

 private:
  static void NewRows(std::span<DataEntry> entries) {
    const auto rows = std::make_shared<TVal[]>(entries.size());
    for (TVal* row = rows.get(); DataEntry & entry : entries) entry.Row = {rows, row++};
  }
};

}  // namespace Ashgrove::Data::Core
