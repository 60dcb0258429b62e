#include "data/store/sqlite/table/RowWriter.h"

#include "data/store/sqlite/driver/Sql.h"
#include "data/store/sqlite/driver/SqliteStatement.h"
#include "engine/base/text/Format.h"
#include "framework/ashgrove/common/Timestamp.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::Core::Sqlite {
namespace {

// The text that reads back as the same value.
std::string ValueText(const TypeInfo& type, const void* value) {
  if (!value) throw AbsentValue();
  if (type.Kind == Kind::Optional) return ValueText(*type.Element, type.Holder->Get(value));
  if (type.Kind == Kind::Float) return ToString(*static_cast<const float*>(value), "R");
  if (type.Kind == Kind::Double) return ToString(*static_cast<const double*>(value), "R");
  if (type.IsInteger() || type.Kind == Kind::Text || type.Kind == Kind::Bool || type.Kind == Kind::Enum)
    return type.Print(value);
  if (&type == &TypeOf<Common::Timestamp>()) return ToString(static_cast<const Common::Timestamp*>(value)->stamp);
  return type.ToText ? type.ToText(value) : throw Exceptions::DataConvertException(type, TypeOf<std::string>());
}

std::string ValueText(const DataModelProperty& property, DataModelBase& row) {
  return ValueText(property.Type(), property.At(row));
}

}  // namespace

RowWriter::RowWriter(std::string table, const RowMapping& mapping, const std::vector<std::string>& knownColumns)
    : table_(std::move(table)), key_(mapping.KeyProperty) {
  const auto isKnown = [&](const DataModelProperty& one) { return std::ranges::count(knownColumns, one.NameMapping); };
  if (!isKnown(key_)) throw Exceptions::DataKeyNotFoundException(*mapping.RowType);
  std::ranges::copy_if(mapping.KnownProperties, std::back_inserter(columns_), isKnown);
}

std::vector<ColumnValue> RowWriter::ColumnsOf(DataModelBase& row, ColumnValue& primaryKey) const {
  std::vector<ColumnValue> values;
  for (const DataModelProperty& column : columns_) values.push_back({column.NameMapping, ValueText(column, row)});
  primaryKey = {key_.NameMapping, ValueText(key_, row)};
  return values;
}

void RowWriter::Note(const DataModelProperty& column, DataModelBase& row) {
  const std::string value = ValueText(column, row);
  values_ += value;
  lengths_.push_back(value.size());
}

void RowWriter::NoteColumns(DataModelBase& row) {
  for (const DataModelProperty& column : columns_) Note(column, row);
}

void RowWriter::Insert(DataModelBase& row) {
  steps_.push_back(Verb::Insert);
  NoteColumns(row);
}

void RowWriter::Update(DataModelBase& row) {
  steps_.push_back(Verb::Update);
  NoteColumns(row);
  Note(key_, row);
}

void RowWriter::Delete(DataModelBase& row) {
  steps_.push_back(Verb::Delete);
  Note(key_, row);
}

std::string RowWriter::StatementOf(Verb verb) const {
  Sql::Columns names;
  for (const DataModelProperty& column : columns_) names.push_back(column.NameMapping);
  switch (verb) {
    case Verb::Insert:
      return Sql::Insert(table_, names, names.size());
    case Verb::Update:
      return Sql::Update(table_, names) + Sql::Where(key_.NameMapping);
    case Verb::Delete:
      return Sql::Delete(table_) + Sql::Where(key_.NameMapping);
    default:
      return Sql::Delete(table_);
  }
}

void RowWriter::Write(SqliteConnection& connection) const {
  const auto lock = connection.Lock();
  std::optional<SqliteStatement> prepared[static_cast<size_t>(Verb::Count)];
  std::vector<std::string_view> values;
  std::string_view unread = values_;
  for (auto length = lengths_.begin(); const Verb step : steps_) {
    std::optional<SqliteStatement>& statement = prepared[static_cast<size_t>(step)];
    if (!statement) statement.emplace(connection, StatementOf(step));
    values.resize(statement->ParameterCount());
    for (std::string_view& value : values) {
      value = unread.substr(0, *length);
      unread.remove_prefix(*length++);
    }
    statement->Run(values);
  }
}

}  // namespace Ashgrove::Data::Core::Sqlite
