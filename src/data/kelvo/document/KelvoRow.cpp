#include "data/kelvo/document/KelvoRow.h"

#include "data/kelvo/document/KelvoExceptions.h"
#include "data/kelvo/document/KelvoTable.h"
#include "data/kelvo/document/bytes/DataUtilities.h"

namespace Torvane::IO::Kelvo::Core {

using namespace Data;
using namespace Exception;
using namespace Utilities;

const KelvoCell* KelvoRow::Find(std::string_view column) const {
  const auto found = std::ranges::find(values_, column, &Entry::first);
  return found == values_.end() ? nullptr : &found->second;
}

const IKelvoValue& KelvoRow::Get(size_t position) const { return *DataUtilities::At(values_, position); }

const IKelvoValue& KelvoRow::Get(std::string_view column) const {
  const KelvoCell* cell = Find(column);
  if (!cell) throw engine::KeyNotFound();
  return **cell;
}

KelvoRow& KelvoRow::Set(const std::string& column, const engine::Value& value) {
  if (!Find(column)) throw KelvoColumnNotFoundException(column);
  SetValue(column, KelvoUtilities::ToKelvoValue(value));
  return *this;
}

void KelvoRow::SetValue(const std::string& column, KelvoCell cell) {
  AssertConstraints(column, *cell);
  Store(column, std::move(cell));
}

KelvoRow& KelvoRow::AddColumn(std::string column, KelvoCell cell) {
  if (Find(column)) throw engine::DuplicateKey();
  Store(column, std::move(cell));
  return *this;
}

void KelvoRow::AssertConstraints(const std::string& column, const IKelvoValue& cell) const {
  const std::optional<KelvoColumnMetadata> metadata = table_->TryGetColumn(column);
  if (!metadata) throw KelvoColumnNotFoundException(column);
  if (metadata->Constraints == KelvoConstraint::None) return;

  const std::string text = cell.ToString();
  if (metadata->Has(KelvoConstraint::Unique)) {
    const KelvoCell* own = isListed_ ? Find(column) : nullptr;
    const int ownUses = own && (*own)->ToString() == text;
    if (table_->UsesOf(column, text) > ownUses) throw KelvoConstraintFailException(column, KelvoConstraint::Unique);
  }
  metadata->AssertContent(column, cell.GetDataType(), text);
}

void KelvoRow::Store(const std::string& column, KelvoCell cell) {
  if (isListed_) table_->CountUse(column, *cell, 1);
  const auto held = std::ranges::find(values_, column, &Entry::first);
  if (held == values_.end()) {
    values_.emplace_back(column, std::move(cell));
    return;
  }
  if (isListed_) table_->CountUse(column, *held->second, -1);
  held->second = std::move(cell);
}

std::string KelvoRow::GetBytes() const {
  PartWriter parts;
  for (const auto& [column, cell] : values_) parts.Add(cell->ToString());
  return parts.Take();
}

void KelvoRow::FromBytes(std::string_view bytes) {
  for (size_t i = 0; const std::string& part : DataUtilities::Split(bytes)) {
    const KelvoDataType type = Get(i).GetDataType();
    if (type < KelvoDataType::Int || type > KelvoDataType::Text) throw KelvoException("Unknown data type");
    KelvoCell cell = DataUtilities::DefaultValue(type);
    cell->FromBytes(part);
    SetValue(values_[i++].first, std::move(cell));
  }
}

}  // namespace Torvane::IO::Kelvo::Core
