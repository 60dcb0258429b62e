/*
 * Keeps a table's rows bound to it and passes their changes on to receivers. SetRow, RemoveRow and
 * a bound row's own notice, through NotifyDataChange, meet in Tell, which turns the stored key
 * back into the key type. StoreRows goes past Tell, so a bulk read is silent. Receivers are held
 * as plain pointers and must be removed before they die.
 */
#include "data/table/DataTable.h"

#include "data/table/DataBinder.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core {

DataTableBase::DataTableBase(const TypeInfo& keyType, const TypeInfo& rowType, decltype(RowMapping::NewRows) newRows)
    : DataDictionaryBase(keyType, rowType), mapping_(rowType, keyType, newRows) {}

DataTableBase::~DataTableBase() = default;

std::string DataTableBase::TableName() const {
  // A name that was set wins over the attribute, even an empty one.
  if (tableName_) return *tableName_;
  const auto* attribute = FindInherited<DataTableAttribute>(GetType());
  return attribute ? attribute->TableName : std::string();
}

void DataTableBase::RegistDataEvent(IDataBinder& receiver) {
  if (std::ranges::count(receivers_, &receiver) == 0) receivers_.push_back(&receiver);
}

void DataTableBase::RemoveDataEvent(IDataBinder& receiver) { std::erase(receivers_, &receiver); }

void DataTableBase::Tell(const DataKey& key, DataChangeType change) const {
  // A receiver may take itself or another off the list.
  for (const auto receivers = receivers_; IDataBinder * receiver : receivers) {
    // The loop walks a copy, so the live list is asked before each call: a receiver removed by an
    // earlier one may be gone.
    if (std::ranges::count(receivers_, receiver) > 0) receiver->OnDataChanged(FromDataKey(KeyType(), key), change);
  }
}

void DataTableBase::NotifyDataChange(const Value& key) { Tell(ToDataKey(KeyType(), key), DataChangeType::Modify); }

DataChangeType DataTableBase::SetRow(const DataKey& key, const Shared<DataModelBase>& row, bool notify) {
  if (!row) throw AbsentValue();
  const DataChangeType change = DataDictionaryBase::SetRow(key, row, notify);
  row->Bind(*this);
  if (notify) Tell(key, change);
  return change;
}

void DataTableBase::RemoveRow(const DataKey& key) {
  // Comes before the row is taken out, so receivers can still read it from the table.
  Tell(key, DataChangeType::Remove);
  if (const Shared<DataModelBase> row = TakeRow(key)) row->UnBind(*this);
}

void DataTableBase::StoreRows(const std::vector<DataEntry>& entries) {
  for (const DataEntry& entry : entries) entry.Row->Bind(*this);
  PutAll(entries);
}

DESCRIBE(DataTableBase) {
  type.Inherits<DataDictionaryBase>()
      .Implements<IDataListener>()
      .Property<&DataTableBase::TableName, &DataTableBase::SetTableName>()
      .Property<&DataTableBase::DataContext, &DataTableBase::SetDataContext>()
      .Methods<&DataTableBase::NotifyDataChange>();
}

}  // namespace Ashgrove::Data::Core
