#pragma once
#include "data/design/DuplicateRow.h"

namespace Vantrel::Data::Table {

// For a cell whose word the game does not know; its text names both.
class UnknownWord : public engine::KeyNotFound {
 public:
  UnknownWord(const DataTableBase& table, const DataModelBase& row, const std::string& word);
  const char* what() const noexcept override { return text_.c_str(); }

 private:
  std::string text_;
};

}  // namespace Vantrel::Data::Table
