#include "data/kelvo/document/KelvoTable.h"

#include "data/kelvo/document/KelvoExceptions.h"
#include "data/kelvo/document/bytes/DataUtilities.h"

namespace Torvane::IO::Kelvo::Core {

using namespace Exception;
using namespace Utilities;
using engine::Shared;

namespace {
constexpr size_t CountWidth = 8;
constexpr char CountMask = 'A';
// An empty row takes two bytes in the blob but hundreds once it is read, so rows count against the budget too.
constexpr size_t RowCost = 64;
}  // namespace

std::optional<KelvoColumnMetadata> KelvoTable::TryGetColumn(const std::string& name) const {
  const KelvoColumnMetadata* metadata = columns_.Find(name);
  return metadata ? std::optional(*metadata) : std::nullopt;
}

KelvoTable& KelvoTable::AddColumn(const std::string& name, KelvoColumnMetadata metadata) {
  if (columns_.Contains(name)) throw KelvoDuplicateColumnException(name);
  DataUtilities::AssertValidation(name);
  const KelvoDataType type = metadata.Type == KelvoDataType::Unknown ? KelvoDataType::Text : metadata.Type;
  for (const Shared<KelvoRow>& row : Rows()) {
    if (type < KelvoDataType::Int || type > KelvoDataType::Text) throw std::runtime_error("Kelvo type invalid");
    row->AddColumn(name, DataUtilities::DefaultValue(type));
  }
  columns_.Add(name, metadata);
  return *this;
}

KelvoTable& KelvoTable::AddColumns(const ColumnList& columns) {
  for (const auto& [name, metadata] : columns) AddColumn(name, metadata);
  return *this;
}

void KelvoTable::ReadColumns(const std::vector<std::string>& parts) {
  Rows();  // packed rows can be unpacked only by the columns that they were read with
  for (size_t i = 0; i < parts.size(); i += 2) columns_.Add(parts[i], KelvoColumnMetadata::FromString(parts.at(i + 1)));
}

Shared<KelvoRow> KelvoTable::DefaultRow() const {
  const auto row = std::make_shared<KelvoRow>(const_cast<KelvoTable&>(*this));
  row->values_.reserve(columns_.size());
  for (const auto& [name, metadata] : columns_)
    row->values_.emplace_back(name, DataUtilities::DefaultValue(metadata.Type));
  return row;
}

KelvoRow& KelvoTable::CreateRow() {
  AddRow(DefaultRow());
  return *rows_.back();
}

void KelvoTable::AddRow(Shared<KelvoRow> row) {
  row->table_ = this;
  row->isListed_ = true;
  for (const auto& [column, cell] : *row) CountUse(column, *cell, 1);
  Rows().push_back(std::move(row));
}

void KelvoTable::Clear() {
  for (const Shared<KelvoRow>& row : rows_) row->isListed_ = false;
  rows_.clear();
  blob_.reset();
  uses_.Clear();
}

size_t KelvoTable::RowCount() const {
  const std::lock_guard lock(unpacking_);
  return blob_ ? blob_->Count : rows_.size();
}

PackedRows KelvoTable::Blob::Unpack() const {
  UnpackBudget budget = UnpackBudget::ForCheckedData();
  PackedRows packed{GzipUtilities::Decompress(Bytes, budget), Start, Count};
  MakeRegular(packed.Bytes);
  return packed;
}

std::vector<Shared<KelvoRow>>& KelvoTable::Rows() const {
  const std::lock_guard lock(unpacking_);
  if (const auto blob = std::exchange(blob_, nullptr)) {
    const PackedRows packed = blob->Unpack();
    PartReader cells = packed.Cells();
    for (size_t i = 0; i < packed.Count; ++i) {
      KelvoRow& row = *rows_.emplace_back(DefaultRow());
      row.isListed_ = true;
      for (const auto& [column, cell] : row) cell->FromBytes(cells.Next());
    }
  }
  return rows_;
}

int KelvoTable::UsesOf(const std::string& column, const std::string& text) {
  if (uses_.TryAdd(column, {})) {
    for (const Shared<KelvoRow>& row : Rows()) {
      if (const Data::KelvoCell* cell = row->Find(column)) CountUse(column, **cell, 1);
    }
  }
  return uses_.At(column)[text];
}

void KelvoTable::CountUse(const std::string& column, const Data::IKelvoValue& cell, int change) {
  if (auto* uses = uses_.Find(column)) (*uses)[cell.ToString()] += change;
}

void KelvoTable::WriteCells(PartWriter& parts) const {
  for (size_t number = 0; const Shared<KelvoRow>& row : Rows()) {
    for (const auto& [column, metadata] : columns_) {
      try {
        const Data::KelvoCell* cell = row->Find(column);
        if (!cell) throw KelvoColumnNotFoundException(column);
        parts.Add((*cell)->ToString());
      } catch (KelvoException& error) {
        error.AddPlace({Name, column, number});
        throw;
      }
    }
    ++number;
  }
}

PackedRows KelvoTable::Packed() const {
  std::unique_lock lock(unpacking_);
  const std::shared_ptr<const Blob> blob = blob_;
  lock.unlock();
  if (blob) return blob->Unpack();

  PartWriter parts;
  WriteCells(parts);
  PackedRows packed{.Bytes = parts.Take(), .Count = rows_.size()};
  MakeRegular(packed.Bytes);
  return packed;
}

std::string KelvoTable::GetBytes() const {
  PartWriter parts;
  parts.Add(DataUtilities::Pad(engine::ToString(columns_.size()), CountWidth, CountMask));
  for (const auto& [name, metadata] : columns_) {
    parts.Add(name);
    parts.Add(metadata.ToString());
  }
  WriteCells(parts);
  return GzipUtilities::Compress(parts.Take());
}

void KelvoTable::FromBytes(std::string_view bytes) {
  UnpackBudget budget(bytes.size());
  const auto content = std::make_shared<const std::string>(bytes);
  ReadBlob(content, *content, budget);
}

void KelvoTable::ReadBlob(std::shared_ptr<const std::string> content, std::string_view bytes, UnpackBudget& budget) {
  Clear();
  columns_.Clear();
  try {
    const PackedRows packed = ReadHead(GzipUtilities::Decompress(bytes, budget));
    budget.Spend(packed.Count * RowCost);
    packed.AssertValid(Name, columns_);
    blob_ = std::make_shared<Blob>(Blob{std::move(content), bytes, packed.Start, packed.Count});
  } catch (const KelvoException&) {
    columns_.Clear();
    throw;
  } catch (const std::exception& error) {
    columns_.Clear();
    throw KelvoInvalidDocumentException(error.what() + Place{Name}.ToString());
  }
}

// Reads the columns and gives the rows behind them.
PackedRows KelvoTable::ReadHead(std::string parts) {
  const auto invalid = [](std::string_view scope, const Place& place) {
    return KelvoInvalidDocumentException(std::string(scope) + place.ToString());
  };
  const size_t partCount = MakeRegular(parts);
  PartReader reader(parts);
  const auto declared =
      partCount ? engine::TryParse<int32_t>(DataUtilities::Unpad(reader.Next(), CountMask)) : std::nullopt;
  if (!declared || *declared < 0) throw invalid("Column count", {Name});
  const size_t columnCount = *declared;
  if (2 * columnCount >= partCount) throw invalid("Columns", {Name});

  std::vector<std::string> head(2 * columnCount);
  for (std::string& part : head) part = reader.Next();
  ReadColumns(head);

  const size_t cellCount = partCount - 1 - head.size();
  if (cellCount == 0) return {};
  if (columnCount == 0) throw invalid("Cells without columns", {Name});
  if (const size_t odd = cellCount % columnCount) {
    throw invalid("Incomplete row", {Name, head[2 * odd], cellCount / columnCount});
  }
  const size_t start = reader.Next().data() - parts.data();
  return {std::move(parts), start, cellCount / columnCount};
}

}  // namespace Torvane::IO::Kelvo::Core
