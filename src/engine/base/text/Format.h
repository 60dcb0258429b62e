#pragma once
// Numbers become text here and nowhere else; the locale plays no part.
#include <concepts>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/types/Described.h"

namespace engine {

struct FormatError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace detail {
std::string EnumName(const TypeInfo& type, int32_t number);
std::string FormatInteger(bool negative, uint64_t magnitude, std::string_view format);
}  // namespace detail

// A format is a letter with an optional count ("D2", "F1", "N0", "P0", "G4", "X2", "R") or a picture ("00", "0.##",
// "#,##0", "0.0%"). Halves round away from zero. Without one, a float has 7 significant digits and a double 15.
std::string ToString(float value, std::string_view format = {});
std::string ToString(double value, std::string_view format = {});

template <std::integral T>
std::string ToString(T value, std::string_view format = {}) {
  if constexpr (std::same_as<T, bool>) {
    return value ? "True" : "False";
  } else if constexpr (std::same_as<T, char>) {
    return std::string(1, value);
  } else {
    const auto bits = static_cast<uint64_t>(value);
    return detail::FormatInteger(value < 0, value < 0 ? 0 - bits : bits, format);
  }
}

// The enumerator's name, or its number when it has none.
template <class E>
requires std::is_enum_v<E> std::string ToString(E value) {
  return detail::EnumName(detail::Named<E>(), static_cast<int32_t>(value));
}

namespace detail {

struct FormatArgument {
  const void* Value;
  std::string (*Print)(const void* value, std::string_view format);
};

template <class T>
std::string PrintArgument(const void* address, std::string_view format) {
  const T& value = *static_cast<const T*>(address);
  if constexpr (std::is_arithmetic_v<T>) {
    return ToString(value, format);
  } else if constexpr (std::is_enum_v<T>) {
    return ToString(value);
  } else if constexpr (std::convertible_to<const T&, std::string_view>) {
    return std::string(std::string_view(value));
  } else if constexpr (requires { value.ToString(format); }) {
    return format.empty() ? value.ToString() : value.ToString(format);
  } else if constexpr (requires { value.ToString(); }) {
    return value.ToString();
  } else if constexpr (requires { value.has_value(); }) {
    return value.has_value() ? PrintArgument<typename T::value_type>(&value.value(), format) : std::string();
  } else {
    return value.string();
  }
}

std::string FillPattern(std::string_view pattern, std::span<const FormatArgument> arguments);

}  // namespace detail

// Format("{0} has {1:F1} HP", name, hp); "{0,5}" pads, "{{" is a brace. Takes numbers, texts, enumerations, paths,
// optionals and whatever has ToString(). Throws FormatError on a broken pattern.
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
  const detail::FormatArgument arguments[] = {{&values, &detail::PrintArgument<Values>}..., {}};
  return detail::FillPattern(pattern, {arguments, sizeof...(values)});
}

}  // namespace engine
