/*
 * Maps a row type's described fields to columns and turns key fields into the DataKey under which
 * a table stores rows. The constructor checks the type once and fixes the properties and the one
 * key; reading, writing and making rows then rely on them. Text keys become strings, the rest
 * 64-bit integers.
 */
#include "data/table/model/RowMapping.h"

#include "data/table/helper/DataHelper.h"
#include "engine/base/text/Format.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::Core {

using namespace Exceptions;
namespace DataHelper = Helper::DataHelper;

Value DataModelProperty::Get(const DataModelBase& row) const {
  return Value::Copy(Type(), At(const_cast<DataModelBase&>(row)));
}

void DataModelProperty::Set(DataModelBase& row, const Value& content) const {
  const Value converted = DataHelper::Convert(Type(), content);
  // None resets the field to its type's empty value instead of keeping the old one.
  Type().Assign(At(row), converted.IsNone() ? Temporary(Type()).Get() : converted.Data());
}

RowMapping::RowMapping(const TypeInfo& rowType, const TypeInfo& keyType, decltype(NewRows) newRows)
    : RowType(&rowType), KeyType(&keyType), NewRows(newRows) {
  const auto base = std::ranges::find(rowType.Ancestors, &DataModelBase::StaticType(), &TypeInfo::BaseInfo::Type);
  if (base == rowType.Ancestors.end()) throw DataKeyNotFoundException(rowType);

  // A description lists the inherited fields first.
  for (const TypeInfo* owner = &rowType; owner->Base; owner = owner->Base) {
    // Each pass takes the fields that owner adds to its base, so a class's own columns come before
    // inherited ones: with 5 fields, 2 of them inherited, the first pass visits 2 to 4.
    for (size_t i = owner->Base->Fields.size(); i < owner->Fields.size(); ++i) {
      const FieldInfo& field = rowType.Fields[i];
      if (field.Column.empty()) continue;
      // The offset counts from the row's DataModelBase part, which is what Get and Set receive,
      // and not from the start of the whole object.
      KnownProperties.push_back({&field, field.Column, field.IsKey, field.Offset - base->Offset});
      if (!field.IsKey) continue;
      if (KeyProperty.Property) throw DuplicateDataKeyException(rowType, field.Name);
      KeyProperty = KnownProperties.back();
    }
  }
  if (!KeyProperty.Property) throw DataKeyNotFoundException(rowType);
}

Shared<DataModelBase> RowMapping::NewRow() const {
  DataEntry entry;
  NewRows({&entry, 1});
  return std::move(entry.Row);
}

DataKey RowMapping::KeyOf(DataModelBase& row, bool keyWasRead, std::string_view table, size_t number) const {
  const TypeInfo& type = KeyProperty.Type();
  // An integer key of the table's own type needs no conversion, and 0 passes as a key.
  if (&type == KeyType && type.IsInteger()) return type.LoadInteger(KeyProperty.At(row));

  const Value key = KeyProperty.Get(row);
  const auto* text = key.Find<std::string>();
  // An empty text counts as missing only when no key was read, so a stored empty key is kept.
  if (key.IsNone() || (text && text->empty() && !keyWasRead)) {
    throw AshgroveException(
        Format("Key is null on row {0} of table {1}. It may be that the property mapping is not set.", number, table));
  }
  return ToDataKey(*KeyType, key);
}

DataKey ToDataKey(const TypeInfo& keyType, const Value& key) {
  if (key.IsNone()) throw std::invalid_argument("Value cannot be null: key");
  const Value converted = DataHelper::Convert(keyType, key);
  if (keyType.Kind == Kind::Text) return *converted.Find<std::string>();
  return keyType.LoadInteger(converted.Data());
}

Value FromDataKey(const TypeInfo& keyType, const DataKey& key) {
  // Undoes ToDataKey: an int key 7 is held as int64_t 7 and comes back as int.
  return DataHelper::Convert(keyType, std::visit([](const auto& held) { return Value(held); }, key));
}

}  // namespace Ashgrove::Data::Core
