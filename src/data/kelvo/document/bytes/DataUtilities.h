#pragma once
#include <stdexcept>
#include <vector>

#include "data/kelvo/document/KelvoValue.h"

namespace Torvane::IO::Kelvo::Utilities::DataUtilities {

inline constexpr size_t LongestName = 64;  // bytes

// Puts `mask` in front until there are `count` bytes; longer ones stay as they are.
std::string Pad(std::string_view bytes, size_t count, char mask);
// Reads a padded field: the mask is deleted wherever it stands.
std::string Unpad(std::string_view bytes, char mask);
std::vector<std::string> Split(std::string_view bytes);

// What is not UTF-8 becomes U+FFFD.
std::string ConvertToString(std::string_view bytes);
std::string ConvertToBytes(std::string_view text);
std::string ConvertToBytes(const Data::IKelvoValue& cell);
// Two parts for each column: its name and its metadata.
std::string ConvertToBytes(const Core::KelvoColumns& columns);

std::out_of_range NoSuchPosition(size_t position);
// The value of the entry at that position. Throws std::out_of_range.
template <class Map>
const auto& At(const Map& map, size_t position) {
  if (position >= map.size()) throw NoSuchPosition(position);
  const auto& [key, value] = *std::next(map.begin(), position);
  return value;
}

template <class T, class Items>
void AddRangeAtLast(std::vector<T>& list, const Items& items) {
  list.insert(list.end(), std::begin(items), std::end(items));
}

// Of a table's or a column's name. Throws KelvoNameInvalidException or KelvoNameTooLongException.
void AssertValidation(std::string_view name);
// Throws KelvoException for a type other than Int, Double and Text.
Data::KelvoCell DefaultValue(Core::KelvoDataType type);

}  // namespace Torvane::IO::Kelvo::Utilities::DataUtilities
