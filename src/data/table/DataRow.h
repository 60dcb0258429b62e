#pragma once
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"

namespace Ashgrove::Data::Core {

// A row of text cells, as a query gives it. The rows of one result share their list of names.
class DataRow {
 public:
  using Names = engine::Shared<std::vector<std::string>>;

  DataRow() = default;
  DataRow(Names names, std::vector<std::string> data) { SetDictionary(std::move(names), std::move(data)); }

  // Throws when there are fewer cells than names, or a name comes twice.
  void SetDictionary(Names names, std::vector<std::string> data);
  // Replaces the cells by position only; those by name stay.
  void SetData(std::vector<std::string> data) { cells_ = std::move(data); }

  // Throws std::out_of_range.
  std::string operator[](int position) const { return cells_.at(position); }
  engine::Optional<std::string> operator[](const std::string& column) const;

  int Count() const { return static_cast<int>(cells_.size()); }
  Names Columns() const { return names_; }
  operator const std::vector<std::string>&() const { return cells_; }

  // Empties the cells and the shared list of names.
  void Clear();
  void Dispose() { Clear(); }

 private:
  engine::Dictionary<std::string, std::string> byName_;
  Names names_ = engine::Share(std::vector<std::string>());
  std::vector<std::string> cells_;

  DESCRIBED(DataRow)
};

}  // namespace Ashgrove::Data::Core
