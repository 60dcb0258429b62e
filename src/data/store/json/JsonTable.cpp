#include "data/store/json/JsonTable.h"

#include "data/store/json/JsonInstance.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core::Kelvo {
namespace {

using Json::JsonInstance;

bool IsIgnored(const FieldInfo& field) { return field.Attributes.Find<Json::JsonIgnore>() != nullptr; }

DataEntry ReadRow(const Value& element, const RowMapping& mapping, const std::string& table, size_t number) {
  const auto* members = element.Find<JsonObject>();
  if (!members) throw JsonError(Format("row {0} of table {1} is no object", number, table));
  const Shared<DataModelBase> row = mapping.NewRow();
  const Instance record = DataModelBase::StaticType().Resolve(row.get());

  JsonObject taken;
  bool hasKey = false;
  for (const auto& [name, value] : *members) {
    const auto isIt = [&](const FieldInfo& field) { return Text::EqualsIgnoringCase(field.Name, name); };
    const auto wants = [&](const FieldInfo& field) { return isIt(field) && !IsIgnored(field); };
    if (std::ranges::none_of(record.Type->Fields, wants)) continue;
    taken.Add(name, value);
    hasKey |= isIt(*mapping.KeyProperty.Property) && !value.IsNone();
  }
  engine::Json::Read(engine::Json::Write(taken), *record.Type, record.Address);
  return {mapping.KeyOf(*row, hasKey, table, number), row};
}

void ReadRows(const JsonObject& root, const RowMapping& mapping, const std::string& table,
              std::vector<DataEntry>& rows) {
  const Value member = root.ValueOr(table);
  const auto* elements = member.Find<Args>();
  if (!elements) throw JsonError("the document has no array named " + table);
  for (const Value& element : *elements) rows.push_back(ReadRow(element, mapping, table, rows.size()));
}

std::string TextOf(DataModelBase& row) {
  const Instance record = DataModelBase::StaticType().Resolve(&row);
  std::string text = "{";
  for (const FieldInfo& field : record.Type->Fields) {
    if (IsIgnored(field)) continue;
    text += (text.size() > 1 ? ",\"" : "\"") + field.Name + "\":";
    engine::Json::Write(*field.Type, field.At(record.Address), text);
  }
  return text + '}';
}

}  // namespace

Task<> JsonTableBase::ReadData(Shared<JsonInstance> instance) {
  const auto life = Watch();
  const auto rows = Share(std::vector<DataEntry>());
  const Task<> reading = instance->Jobs.Run([root = instance->Document, mapping = Mapping(), name = TableName(), rows] {
    ReadRows(*root, mapping, name, *rows);
  });
  reading.Then([this, life, rows] {
    if (!life.expired()) StoreRows(*rows);
  });
  co_await reading;
}

Task<> JsonTableBase::ApplyData(Shared<JsonInstance> instance) {
  std::vector<std::string> rows;
  for (const auto entries = Entries(); const DataEntry& entry : *entries) rows.push_back(TextOf(*entry.Row));
  const Task<> applying = instance->Jobs.Run([root = instance->Document, name = TableName(), rows = std::move(rows)] {
    root->Set(name, engine::Json::Read<Args>('[' + Text::Join(rows, ",") + ']'));
  });
  co_await applying;
}

Task<> JsonTableBase::SaveData(Shared<JsonInstance> instance) {
  co_await ApplyData(instance);
  co_await instance->Save();
}

Task<> JsonTableBase::Flush(Shared<JsonInstance>) { throw std::runtime_error("Kelvo does not support data flush."); }

DESCRIBE(JsonTableBase) {
  using Self = JsonTableBase;
  type.Inherits<DataTableBase>().Methods<&Self::ReadData, &Self::ApplyData, &Self::SaveData, &Self::Flush>();
}

}  // namespace Ashgrove::Data::Core::Kelvo
