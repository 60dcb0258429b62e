#include "engine/base/text/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

namespace engine {
namespace {

// A number as 0.Digits × 10^Point. Rounding these digits, not the binary value, makes 2.675 come out as 2.68.
struct Decimal {
  bool Negative = false;
  std::string Digits;
  int Point = 0;

  void RoundTo(int digits) {
    if (digits < std::ssize(Digits)) {
      const bool up = digits >= 0 && Digits[digits] >= '5';
      Digits.resize(std::max(digits, 0));
      if (up) {
        while (Digits.ends_with('9')) Digits.pop_back();
        if (Digits.empty()) {
          Digits = "1";
          ++Point;
        } else {
          ++Digits.back();
        }
      }
    }
    while (Digits.ends_with('0')) Digits.pop_back();
    if (Digits.empty()) *this = {};
  }
  char DigitAt(int index) const { return index >= 0 && index < std::ssize(Digits) ? Digits[index] : '0'; }
};

// With `precision` 0, the fewest digits that read back as the same value.
template <class T>
Decimal ToDecimal(T value, int precision) {
  char buffer[128];
  const auto end =
      precision ? std::to_chars(buffer, std::end(buffer), std::abs(value), std::chars_format::scientific, precision - 1)
                : std::to_chars(buffer, std::end(buffer), std::abs(value), std::chars_format::scientific);
  const std::string_view text(buffer, end.ptr);
  const size_t exponent = text.find('e');
  return {value < 0, Text::Replace(text.substr(0, exponent), ".", ""), Parse<int32_t>(text.substr(exponent + 1)) + 1};
}

std::string Fixed(Decimal number, int leastWhole, int leastFraction, int mostFraction, bool grouped) {
  number.RoundTo(number.Point + mostFraction);
  std::string text = number.Negative ? "-" : "";
  for (int place = std::max(number.Point, leastWhole); place > 0; --place) {
    text += number.DigitAt(number.Point - place);
    if (grouped && place > 1 && place % 3 == 1) text += ',';
  }
  const int fraction = std::max<int>(leastFraction, std::ssize(number.Digits) - number.Point);
  if (fraction > 0) text += '.';
  for (int i = 0; i < fraction; ++i) text += number.DigitAt(number.Point + i);
  return text;
}

std::string General(Decimal number, int precision) {
  number.RoundTo(precision);
  const int exponent = number.Point - 1;
  if (exponent >= -4 && exponent < precision) return Fixed(number, 1, 0, precision + 4, false);
  number.Point = 1;
  return Fixed(number, 1, 0, precision, false) + (exponent < 0 ? "E-" : "E+") + ToString(std::abs(exponent), "D2");
}

std::string Picture(Decimal number, std::string_view picture) {
  const size_t first = picture.find_first_of("0#.");
  if (first == std::string_view::npos) throw FormatError("unknown number format: " + std::string(picture));
  const size_t end = picture.find_last_of("0#") + 1;
  const std::string_view digits = picture.substr(first, end - first);
  const std::string_view whole = digits.substr(0, digits.find('.'));
  const std::string_view fraction = digits.substr(std::min(digits.size(), whole.size() + 1));
  if (picture.find('%') != std::string_view::npos) number.Point += 2;
  return std::string(picture.substr(0, first)) +
         Fixed(number, std::ranges::count(whole, '0'), fraction.rfind('0') + 1, fraction.size(),
               whole.find(',') != whole.npos) +
         std::string(picture.substr(std::max(end, first)));
}

struct Standard {
  char Letter = 0;  // 0: the format is a picture
  std::optional<int32_t> Count;
};

Standard ReadStandard(std::string_view format) {
  if (format.empty()) return {'G'};
  const bool standard = std::isalpha(static_cast<uint8_t>(format[0])) && format.size() <= 3 &&
                        format.find_first_not_of("0123456789", 1) == std::string_view::npos;
  return standard ? Standard{static_cast<char>(std::toupper(format[0])), TryParse<int32_t>(format.substr(1))}
                  : Standard{};
}

std::string FormatDecimal(Decimal number, std::string_view format, int precision) {
  const auto [letter, count] = ReadStandard(format);
  const int places = count.value_or(2);
  switch (letter) {
    case 'G':
      return General(number, count.value_or(0) ? *count : precision);
    case 'F':
      return Fixed(number, 1, places, places, false);
    case 'N':
      return Fixed(number, 1, places, places, true);
    case 'P':
      number.Point += 2;
      return Fixed(number, 1, places, places, true) + " %";
    case 0:
      return Picture(number, format);
    default:
      throw FormatError("unknown number format: " + std::string(format));
  }
}

template <class T>
std::string FormatReal(T value, std::string_view format, int precision) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  const auto [letter, count] = ReadStandard(format);
  if (letter == 'R') {
    // Numbers of everyday size, which stores write by the thousand.
    if (char plain[32]; std::abs(value) >= T(1e-3) && std::abs(value) < T(1e6))
      return {plain, std::to_chars(plain, std::end(plain), value, std::chars_format::fixed).ptr};
    const Decimal shortest = ToDecimal(value, 0);
    return General(shortest, std::ssize(shortest.Digits) > precision ? precision + 2 : precision);
  }
  return FormatDecimal(ToDecimal(value, letter == 'G' ? std::max(precision, count.value_or(0)) : precision), format,
                       precision);
}

}  // namespace

std::string ToString(float value, std::string_view format) { return FormatReal(value, format, 7); }
std::string ToString(double value, std::string_view format) { return FormatReal(value, format, 15); }

std::string detail::FormatInteger(bool negative, uint64_t magnitude, std::string_view format) {
  char buffer[24];
  if (format.empty() && !negative) return {buffer, std::to_chars(buffer, std::end(buffer), magnitude).ptr};
  const auto [letter, count] = ReadStandard(format);
  std::string digits(buffer, std::to_chars(buffer, std::end(buffer), magnitude, letter == 'X' ? 16 : 10).ptr);
  if (format.empty() || letter == 'D' || letter == 'X') {
    if (format.starts_with('X')) digits = Text::ToUpper(digits);
    digits.insert(0, std::max<ptrdiff_t>(count.value_or(0) - std::ssize(digits), 0), '0');
    return negative ? '-' + digits : digits;
  }
  return FormatDecimal({negative, digits, static_cast<int>(digits.size())}, format, 20);
}

std::string detail::FillPattern(std::string_view pattern, std::span<const FormatArgument> arguments) {
  const auto broken = [&] { return FormatError("broken format pattern: " + std::string(pattern)); };
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char c = pattern[i];
    if ((c != '{' && c != '}') || (i + 1 < pattern.size() && pattern[i + 1] == c && ++i)) {
      text += c;
      continue;
    }
    const size_t close = pattern.find('}', i);
    if (c == '}' || close == std::string_view::npos) throw broken();
    const std::string_view field = pattern.substr(i + 1, close - i - 1);
    const std::string_view head = field.substr(0, field.find(':'));
    const size_t comma = head.find(',');
    const std::optional<uint32_t> index = TryParse<uint32_t>(head.substr(0, comma));
    const std::optional<int16_t> width =
        comma == std::string_view::npos ? 0 : TryParse<int16_t>(head.substr(comma + 1));
    if (!index || *index >= arguments.size() || !width) throw broken();

    const FormatArgument& argument = arguments[*index];
    const std::string value = argument.Print(argument.Value, field.substr(std::min(field.size(), head.size() + 1)));
    const std::string padding(std::max<ptrdiff_t>(std::abs(*width) - static_cast<ptrdiff_t>(Text::Length(value)), 0),
                              ' ');
    text += *width > 0 ? padding + value : value + padding;
    i = close;
  }
  return text;
}

}  // namespace engine
