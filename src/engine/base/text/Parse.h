#pragma once
#include <optional>
#include <string_view>

#include "engine/base/text/Format.h"

namespace engine {

// Reads a whole text as an integer of any width, a float, a double or a bool. Blanks around it and a plus sign are
// allowed; anything else, or a number outside T's range, gives none.
template <class T>
std::optional<T> TryParse(std::string_view text);

// Throws FormatError.
template <class T>
T Parse(std::string_view text) {
  const std::optional<T> value = TryParse<T>(text);
  if (!value) throw FormatError("Input string was not in a correct format: \"" + std::string(text) + '"');
  return *value;
}

}  // namespace engine
