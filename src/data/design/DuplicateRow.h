#pragma once
#include "data/design/DesignTable.h"
#include "engine/base/Dictionary.h"

namespace Vantrel::Data::Table {

using Ashgrove::Data::Core::DataTableBase;

// "LevelDesign, row 1010001"
std::string NameOf(const DataTableBase& table, const DataModelBase& row);

// For a row with ids that an earlier one has; its text names it.
class DuplicateRow : public engine::DuplicateKey {
 public:
  DuplicateRow(const DataTableBase& table, const DataModelBase& row);
  const char* what() const noexcept override { return text_.c_str(); }

 private:
  std::string text_;
};

}  // namespace Vantrel::Data::Table
