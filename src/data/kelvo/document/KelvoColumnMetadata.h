#pragma once
#include <string>
#include <string_view>

#include "engine/base/Dictionary.h"
#include "engine/base/types/Described.h"

namespace Torvane::IO::Kelvo::Core {

DESCRIBED_ENUM(KelvoDataType, Unknown = -1, Int, Double, Text);

// A column's number is tested bit by bit, so AllUpper also means Unique and NotNull.
DESCRIBED_ENUM(KelvoConstraint, None, Unique, NotNull, AllUpper, AllLower);

struct KelvoColumnMetadata {
  KelvoDataType Type = KelvoDataType::Unknown;
  KelvoConstraint Constraints = KelvoConstraint::None;

  // "0,1" is Int with Unique. Throws FormatError.
  static KelvoColumnMetadata FromString(std::string_view text);
  std::string ToString() const;

  bool Has(KelvoConstraint constraint) const {
    return (static_cast<int>(Constraints) & static_cast<int>(constraint)) == static_cast<int>(constraint);
  }
  // Tests a cell's text form against all constraints but Unique. Throws KelvoConstraintFailException.
  void AssertContent(std::string_view column, KelvoDataType cellType, std::string_view text) const;

  bool operator==(const KelvoColumnMetadata&) const = default;
};

using KelvoColumns = engine::Dictionary<std::string, KelvoColumnMetadata>;

}  // namespace Torvane::IO::Kelvo::Core
