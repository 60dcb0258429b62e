#pragma once
#include <vector>

#include "data/kelvo/document/KelvoValue.h"

namespace Torvane::IO::Kelvo::Utilities::DataUtilities {

inline constexpr size_t LongestName = 64;  // bytes

// Puts `mask` in front until there are `count` bytes; longer ones stay as they are.
std::string Pad(std::string_view bytes, size_t count, char mask);
// Reads a padded field: the mask is deleted wherever it stands.
std::string Unpad(std::string_view bytes, char mask);
std::vector<std::string> Split(std::string_view bytes);

// Of a table's or a column's name. Throws KelvoNameInvalidException or KelvoNameTooLongException.
void AssertValidation(std::string_view name);
// Throws KelvoException for a type other than Int, Double and Text.
Data::KelvoCell DefaultValue(Core::KelvoDataType type);

}  // namespace Torvane::IO::Kelvo::Utilities::DataUtilities
