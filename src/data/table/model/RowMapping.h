#pragma once
#include <span>
#include <variant>

#include "data/table/model/DataModelBase.h"

namespace Ashgrove::Data::Core {

// A key of any integer type, or a text.
using DataKey = std::variant<int64_t, std::string>;

struct DataEntry {
  DataKey Key;
  engine::Shared<DataModelBase> Row;
};

// One column of a row model.
struct DataModelProperty {
  const engine::FieldInfo* Property = nullptr;
  std::string NameMapping;
  bool IsKey = false;
  ptrdiff_t Offset = 0;  // from the row's DataModelBase

  const engine::TypeInfo& Type() const { return *Property->Type; }
  void* At(DataModelBase& row) const { return reinterpret_cast<char*>(&row) + Offset; }
  engine::Value Get(const DataModelBase& row) const;
  // Converts as DataHelper::Convert does; none gives the type's empty value.
  void Set(DataModelBase& row, const engine::Value& content) const;
};

// How a table makes, fills and keys its rows. It is a plain value, so a worker can take a copy along.
struct RowMapping {
  const engine::TypeInfo* RowType = nullptr;
  const engine::TypeInfo* KeyType = nullptr;  // the table's, which need not be the key property's
  // Gives each entry a new row. They are one allocation, which lasts as long as any of them is held.
  void (*NewRows)(std::span<DataEntry> entries) = nullptr;
  std::vector<DataModelProperty> KnownProperties;  // the class's own, then those it inherits
  DataModelProperty KeyProperty;

  // Throws DuplicateDataKeyException and DataKeyNotFoundException.
  RowMapping(const engine::TypeInfo& rowType, const engine::TypeInfo& keyType, decltype(NewRows) newRows);

  engine::Shared<DataModelBase> NewRow() const;

  // The key of a row that was just read. A text key is absent when the source had no value for it, which
  // `keyWasRead` tells; that throws an AshgroveException with the table and the row's number.
  DataKey KeyOf(DataModelBase& row, bool keyWasRead, std::string_view table, size_t number) const;
};

// Throws DataConvertException, and std::invalid_argument for none.
DataKey ToDataKey(const engine::TypeInfo& keyType, const engine::Value& key);
engine::Value FromDataKey(const engine::TypeInfo& keyType, const DataKey& key);

}  // namespace Ashgrove::Data::Core
