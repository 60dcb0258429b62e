#pragma once
#include <string>

#include "engine/base/types/Described.h"

namespace Ashgrove::Data::Core::Sqlite {

// An assignment, or the condition that a column equals the value.
struct ColumnValue {
  std::string Column;
  std::string Value;

  bool operator==(const ColumnValue&) const = default;

  DESCRIBED(ColumnValue)
};

}  // namespace Ashgrove::Data::Core::Sqlite
