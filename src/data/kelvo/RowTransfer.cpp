#include "data/kelvo/RowTransfer.h"

#include "data/kelvo/document/KelvoExceptions.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::Core::Kelvo {
namespace {

namespace Document = Torvane::IO::Kelvo::Core;
using Document::KelvoDataType;
using Exceptions::DataConvertException;
using Torvane::IO::Kelvo::Exception::Place;
using Torvane::IO::Kelvo::Utilities::PartReader;

class CellConvertException : public DataConvertException {
 public:
  CellConvertException(const DataConvertException& cause, const Place& place)
      : DataConvertException(cause), message_(cause.what() + place.ToString()) {}
  const char* what() const noexcept override { return message_.c_str(); }

 private:
  std::string message_;
};

// Takes one column's cells into a row. The usual pairs of types go straight there, all others through a Value.
class ColumnReader {
 public:
  ColumnReader(std::string name, KelvoDataType type, const RowMapping& mapping) : name_(std::move(name)), type_(type) {
    for (const DataModelProperty& property : mapping.KnownProperties) {
      if (property.NameMapping == name_) properties_.push_back(&property);
    }
    if (properties_.size() != 1) return;
    kind_ = properties_[0]->Type().Kind;
    offset_ = properties_[0]->Offset;
  }

  const std::string& Name() const { return name_; }

  void Read(PartReader& cells, DataModelBase& row) const {
    if (type_ == KelvoDataType::Int) {
      const int64_t number = cells.NextInt();
      if (kind_ == Kind::Int32 && std::in_range<int32_t>(number)) return Store<int32_t>(row, number);
      kind_ == Kind::Float ? Store<float>(row, number) : Convert(row, number);
    } else if (type_ == KelvoDataType::Double) {
      const double number = cells.NextDouble();
      kind_ == Kind::Float ? Store<float>(row, number) : Convert(row, number);
    } else {
      const std::string_view text = cells.Next();
      kind_ == Kind::Text ? Store<std::string>(row, text) : Convert(row, text);
    }
  }

 private:
  template <class T, class Cell>
  void Store(DataModelBase& row, Cell cell) const {
    *reinterpret_cast<T*>(reinterpret_cast<char*>(&row) + offset_) = static_cast<T>(cell);
  }
  template <class Cell>
  void Convert(DataModelBase& row, Cell cell) const {
    for (const DataModelProperty* property : properties_) property->Set(row, cell);
  }

  std::string name_;
  KelvoDataType type_;
  std::vector<const DataModelProperty*> properties_;
  Kind kind_ = Kind::Opaque;  // of the property, when there is exactly one
  ptrdiff_t offset_ = 0;
};

}  // namespace

std::vector<DataEntry> ReadRows(const Document::KelvoTable& source, const RowMapping& mapping) {
  std::vector<ColumnReader> columns;
  for (const auto& [name, metadata] : source.Columns()) columns.emplace_back(name, metadata.Type, mapping);
  const bool hasKey = source.TryGetColumn(mapping.KeyProperty.NameMapping).has_value();

  const Document::PackedRows packed = source.Packed();
  PartReader cells = packed.Cells();
  std::vector<DataEntry> entries(packed.Count);
  mapping.NewRows(entries);
  for (size_t number = 0; number < packed.Count; ++number) {
    DataModelBase& row = *entries[number].Row;
    for (const ColumnReader& column : columns) {
      try {
        column.Read(cells, row);
      } catch (const DataConvertException& error) {
        throw CellConvertException(error, {source.Name, column.Name(), number});
      }
    }
    entries[number].Key = mapping.KeyOf(row, hasKey, source.Name, number);
  }
  return entries;
}

RowCells CellsOf(const std::vector<DataEntry>& entries, const RowMapping& mapping) {
  RowCells rows;
  for (const DataEntry& entry : entries) {
    auto& cells = rows.emplace_back();
    for (const DataModelProperty& property : mapping.KnownProperties) cells.push_back(property.Get(*entry.Row));
  }
  return rows;
}

void WriteRows(const RowCells& rows, const RowMapping& mapping, Document::KelvoTable& target) {
  const std::vector<Shared<Document::KelvoRow>> former(target.begin(), target.end());
  target.Clear();
  try {
    for (const auto& cells : rows) {
      Document::KelvoRow& row = target.CreateRow();
      for (auto cell = cells.begin(); const DataModelProperty& property : mapping.KnownProperties)
        row.Set(property.NameMapping, *cell++);
    }
  } catch (...) {
    target.Clear();
    for (const auto& row : former) target.AddRow(row);
    throw;
  }
}

}  // namespace Ashgrove::Data::Core::Kelvo
