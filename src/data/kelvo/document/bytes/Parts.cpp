#include "data/kelvo/document/bytes/Parts.h"

#include <algorithm>
#include <bit>
#include <optional>
#include <utility>

#include "data/kelvo/document/KelvoExceptions.h"

namespace Torvane::IO::Kelvo::Utilities {
namespace {

// One bit for each BEL among 64 bytes, found eight bytes at a time.
uint64_t BellMask(const char* bytes) {
  static_assert(std::endian::native == std::endian::little);
  constexpr uint64_t lowBits = 0x7F7F7F7F7F7F7F7F;
  uint64_t mask = 0;
  for (int i = 0; i < 64; i += 8) {
    uint64_t word;
    std::memcpy(&word, bytes + i, sizeof word);
    word ^= 0x0707070707070707;
    const uint64_t zeroBytes = ~(((word & lowBits) + lowBits) | word | lowBits);
    mask |= (zeroBytes * 0x0002040810204081 >> 56) << i;
  }
  return mask;
}

// The number of parts when the bytes are regular already: all runs of BELs have an even length, and one ends them.
std::optional<size_t> CountRegularParts(std::string_view bytes) {
  if (!bytes.empty() && bytes.back() != '\a') return std::nullopt;
  constexpr uint64_t evenBits = 0x5555555555555555;
  size_t bells = 0;
  bool insideSeparator = false;
  for (size_t offset = 0; offset < bytes.size(); offset += 64) {
    char tail[64];
    const bool isTail = bytes.size() - offset < 64;
    if (isTail) std::fill(tail + bytes.copy(tail, 64, offset), tail + 64, '\0');
    uint64_t mask = BellMask(isTail ? tail : bytes.data() + offset);
    bells += std::popcount(mask);
    if (insideSeparator && !(mask & 1)) return std::nullopt;
    mask &= ~uint64_t{insideSeparator};
    // Adding a run's lowest bit leaves one bit just behind the run; in a run of even length both have the same parity.
    const uint64_t starts = mask & ~(mask << 1);
    const uint64_t behindEven = mask + (starts & evenBits);
    const uint64_t behindOdd = mask + (starts & ~evenBits);
    insideSeparator = behindOdd < mask;
    if (((behindEven & ~evenBits) | (behindOdd & evenBits)) & ~mask) return std::nullopt;
  }
  return insideSeparator ? std::nullopt : std::optional(bells / 2);
}

}  // namespace

void PartWriter::Add(std::string_view part) {
  // A BEL at the end of a part pairs with the first of the separator, and leaves the second to the next part.
  for (const char byte : part) {
    if (byte == '\a' && readerHoldsBell_) throw Exception::KelvoException("A text holds the separator");
    if (byte != '\0') readerHoldsBell_ = byte == '\a';
  }
  bytes_ += part;
  bytes_ += KelvoConsts::END_FLAG_BYTES;
}

size_t MakeRegular(std::string& bytes) {
  if (const std::optional<size_t> count = CountRegularParts(bytes)) return *count;

  std::string regular;
  size_t count = 0;
  size_t complete = 0;
  bool holdsBell = false;
  for (const char byte : bytes) {
    if (byte != '\a') {
      regular += byte;
      holdsBell = holdsBell && byte == '\0';
    } else if (std::exchange(holdsBell, !holdsBell)) {
      regular += KelvoConsts::END_FLAG_BYTES;
      complete = regular.size();
      ++count;
    }
  }
  regular.resize(complete);
  bytes = std::move(regular);
  return count;
}

}  // namespace Torvane::IO::Kelvo::Utilities
