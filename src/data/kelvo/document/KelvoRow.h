#pragma once
#include <vector>

#include "data/kelvo/document/KelvoValue.h"

namespace Torvane::IO::Kelvo::Core {

class KelvoTable;

// Named cells in the order of their table's columns. The table must outlive the row's use.
class KelvoRow : public IKelvoSerializable {
 public:
  using Entry = std::pair<std::string, Data::KelvoCell>;

  // Without cells, and not yet among the table's rows.
  explicit KelvoRow(KelvoTable& table) : table_(&table) {}
  KelvoRow(const KelvoRow&) = delete;

  KelvoTable& AttachedTable() const { return *table_; }
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }

  // These throw std::out_of_range.
  const Data::IKelvoValue& Get(size_t position) const;
  const Data::IKelvoValue& Get(std::string_view column) const;
  const Data::IKelvoValue& operator[](size_t position) const { return Get(position); }
  const Data::IKelvoValue& operator[](std::string_view column) const { return Get(column); }

  // Takes a cell or what ToKelvoValue makes one of. The column's constraints are tested, its type is not.
  // Throws KelvoColumnNotFoundException and KelvoConstraintFailException.
  KelvoRow& Set(const std::string& column, const engine::Value& value);
  // The same for any column of the table, whether or not the row has a cell for it.
  void SetValue(const std::string& column, Data::KelvoCell cell);
  // Tests nothing but that the name is new.
  KelvoRow& AddColumn(std::string column, Data::KelvoCell cell);

  std::string GetBytes() const;
  void FromBytes(std::string_view bytes) override;

 private:
  friend class KelvoTable;

  const Data::KelvoCell* Find(std::string_view column) const;
  void AssertConstraints(const std::string& column, const Data::IKelvoValue& cell) const;
  void Store(const std::string& column, Data::KelvoCell cell);

  KelvoTable* table_;
  bool isListed_ = false;  // among the table's rows
  std::vector<Entry> values_;
};

}  // namespace Torvane::IO::Kelvo::Core
