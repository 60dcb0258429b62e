#include "data/store/sqlite/table/RowReader.h"

#include "engine/base/Log.h"

using namespace engine;

namespace Ashgrove::Data::Core::Sqlite {
namespace {

// Numbers skip the way through text, which is slow and would round them.
bool StoreNumber(const SqliteCell& cell, const TypeInfo& type, void* value) {
  const auto* whole = std::get_if<int64_t>(&cell);
  const auto* real = std::get_if<double>(&cell);
  if (!whole && !real) return false;
  const double number = real ? *real : static_cast<double>(*whole);
  switch (type.Kind) {
    case Kind::Float:
      *static_cast<float*>(value) = static_cast<float>(number);
      return true;
    case Kind::Double:
      *static_cast<double*>(value) = number;
      return true;
    case Kind::Bool:
      *static_cast<bool*>(value) = number != 0;
      return true;
    default:
      return whole && type.IsInteger() && type.StoreInteger(value, *whole);
  }
}

void Store(const SqliteCell& cell, const DataModelProperty& property, DataModelBase& row) {
  const TypeInfo& type = property.Type();
  if (StoreNumber(cell, type, property.At(row))) return;
  const auto* text = std::get_if<std::string_view>(&cell);
  if (!(text ? type.Parse(*text, property.At(row)) : type.Parse(TextOf(cell), property.At(row))))
    property.Set(row, TextOf(cell));
}

// Throws DuplicateKey for a cell that has come before. A table's rows mostly come by ascending number; then these are
// all that is kept.
class FirstCells {
 public:
  void Add(const SqliteCell& cell) {
    const auto* number = std::get_if<int64_t>(&cell);
    const bool isNext = number && (ascending_.empty() || *number > ascending_.back());
    if (isNext && texts_.empty()) return ascending_.push_back(*number);
    for (const int64_t earlier : std::exchange(ascending_, {})) texts_.Add(ToString(earlier), true);
    texts_.Add(TextOf(cell), true);
  }

 private:
  std::vector<int64_t> ascending_;
  Dictionary<std::string, bool> texts_;
};

class Collector {
 public:
  Collector(const RowReader& reader, std::vector<std::string> columns) : reader_(reader), rows_{std::move(columns)} {
    for (const DataModelProperty& property : reader.Mapping.KnownProperties) {
      const auto found = std::ranges::find(rows_.Columns, property.NameMapping);
      places_.push_back(found == rows_.Columns.end() ? -1 : static_cast<int>(found - rows_.Columns.begin()));
      if (property.IsKey) hasKey_ = places_.back() >= 0;
    }
  }

  template <class F>
  void Add(F cellAt) {
    const RowMapping& mapping = reader_.Mapping;
    Shared<DataModelBase> row = mapping.NewRow();
    for (size_t i = 0; const DataModelProperty& property : mapping.KnownProperties) {
      if (const int place = places_[i++]; place >= 0) {
        Store(cellAt(place), property, *row);
      } else {
        Log::Warning("Column will be ignored. Unknown column {0} in {1}.", property.NameMapping, reader_.Table);
      }
    }
    rows_.Entries.push_back({mapping.KeyOf(*row, hasKey_, reader_.Table, rows_.Entries.size()), std::move(row)});
  }

  ReadRows Finish() { return std::move(rows_); }

 private:
  const RowReader& reader_;
  ReadRows rows_;
  std::vector<int> places_;  // each property's column, or -1
  bool hasKey_ = false;
};

}  // namespace

ReadRows RowReader::Read(SqliteStatement& select) const {
  // The first step finds out whether another connection has changed the columns.
  bool hasRow = select.Step();
  Collector rows(*this, select.ColumnNames());
  FirstCells firstCells;
  for (; hasRow; hasRow = select.Step()) {
    firstCells.Add(select.Cell(0));
    rows.Add([&](int column) { return select.Cell(column); });
  }
  return rows.Finish();
}

ReadRows RowReader::Read(std::vector<std::string> columns, const std::vector<std::vector<std::string>>& texts) const {
  Collector rows(*this, std::move(columns));
  for (const std::vector<std::string>& cells : texts) {
    rows.Add([&](int column) { return SqliteCell(std::string_view(cells.at(column))); });
  }
  return rows.Finish();
}

}  // namespace Ashgrove::Data::Core::Sqlite
