#pragma once
// A table is stored as a sequence of parts, each followed by a separator.
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

#include "engine/base/text/Parse.h"

namespace Torvane::IO::Kelvo {

namespace KelvoConsts {
inline constexpr std::string_view END_FLAG_BYTES = "\a\a";
}

namespace Utilities {

class PartWriter {
 public:
  // Throws KelvoException when the part holds what a reader would take for a separator.
  void Add(std::string_view part);
  std::string Take() { return std::move(bytes_); }

 private:
  std::string bytes_;
  bool readerHoldsBell_ = false;
};

// Walks regular parts, in which every BEL belongs to a separator. The caller knows how many there are.
class PartReader {
 public:
  explicit PartReader(std::string_view bytes) : next_(bytes.data()), end_(bytes.data() + bytes.size()) {}

  std::string_view Next() { return TakeUpTo(static_cast<const char*>(std::memchr(next_, '\a', end_ - next_))); }

  // These throw FormatError. Short plain decimals, which nearly all cells are, skip the general parser.
  int64_t NextInt() {
    const bool negative = *next_ == '-';
    const char* const first = next_ + negative;
    uint64_t digits = 0;
    const char* const end = ReadDigits(first, digits);
    if (*end != '\a' || end == first || end - first > ExactDigits) [[unlikely]]
      return engine::Parse<int64_t>(Next());
    TakeUpTo(end);
    return negative ? -static_cast<int64_t>(digits) : static_cast<int64_t>(digits);
  }

  double NextDouble() {
    static constexpr double powersOfTen[ExactDigits] = {1e0, 1e1, 1e2,  1e3,  1e4,  1e5,  1e6, 1e7,
                                                        1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14};
    const bool negative = *next_ == '-';
    const char* const first = next_ + negative;
    uint64_t digits = 0;
    const char* const point = ReadDigits(first, digits);
    const char* const fraction = point + (*point == '.');
    const char* const end = ReadDigits(fraction, digits);
    if (*end != '\a' || point == first || end - first > ExactDigits) [[unlikely]]
      return engine::Parse<double>(Next());
    TakeUpTo(end);
    // Both are exact, so the quotient is rounded correctly.
    const double number = static_cast<double>(static_cast<int64_t>(digits)) / powersOfTen[end - fraction];
    return negative ? -number : number;
  }

 private:
  static constexpr int ExactDigits = 15;

  static const char* ReadDigits(const char* at, uint64_t& number) {
    for (; *at >= '0' && *at <= '9'; ++at) number = number * 10 + (*at - '0');
    return at;
  }
  std::string_view TakeUpTo(const char* separator) {
    const std::string_view part(next_, separator - next_);
    next_ = separator + KelvoConsts::END_FLAG_BYTES.size();
    return part;
  }

  const char* next_;
  const char* end_;
};

// Makes parts as a file holds them regular: a single BEL vanishes, NULs between two BELs do not keep them from being a
// separator, and what follows the last separator is dropped. Gives the number of parts.
size_t MakeRegular(std::string& bytes);

}  // namespace Utilities
}  // namespace Torvane::IO::Kelvo
