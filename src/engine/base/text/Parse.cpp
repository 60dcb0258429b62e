/*
 * Reads numbers and bools. Blanks are cut from both ends, then a bool is compared as a word, while
 * a number goes to std::from_chars, which must use up all that is left.
 */
#include "engine/base/text/Parse.h"

#include <charconv>
#include <limits>

#include "engine/base/text/Text.h"

namespace engine {

template <class T>
std::optional<T> TryParse(std::string_view text) {
  const auto isBlank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
  while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
  while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);

  if constexpr (std::same_as<T, bool>) {
    if (Text::EqualsIgnoringCase(text, "true")) return true;
    if (Text::EqualsIgnoringCase(text, "false")) return false;
    return std::nullopt;
  } else {
    // from_chars takes a minus but no plus. "+-5" keeps its plus and so fails, where dropping it
    // would give -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    if constexpr (std::floating_point<T>) {
      // from_chars knows more spellings of these than we write.
      const std::string_view body = text.substr(text.starts_with('-'));
      // Lets "NaN", "Infinity" and "-Infinity" through exactly as spelled; "inf", "nan" and "-NaN"
      // give none.
      if (!body.empty() && std::isalpha(static_cast<uint8_t>(body[0])) && body != "Infinity" && text != "NaN")
        return std::nullopt;
    }
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // "12a" stops before the end, and "300" as a uint8_t reports an error: both give none.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
  }
}

// The body is visible only here, so a type needs its own line below to link.
template std::optional<bool> TryParse(std::string_view);
template std::optional<int8_t> TryParse(std::string_view);
template std::optional<uint8_t> TryParse(std::string_view);
template std::optional<int16_t> TryParse(std::string_view);
template std::optional<uint16_t> TryParse(std::string_view);
template std::optional<int32_t> TryParse(std::string_view);
template std::optional<uint32_t> TryParse(std::string_view);
template std::optional<int64_t> TryParse(std::string_view);
template std::optional<uint64_t> TryParse(std::string_view);
template std::optional<float> TryParse(std::string_view);
template std::optional<double> TryParse(std::string_view);

}  // namespace engine
