/*
 * Copies numbers between memory and byte runs. AppendNumber adds at the end and WireReader takes
 * from the front, so reads must follow the order and widths of the writes.
 */
#pragma once
// Little-endian numbers in a run of bytes.
#include <bit>
#include <cstring>

#include "net/protocol/message/QuilletGlobal.h"

namespace Quillet {

static_assert(std::endian::native == std::endian::little, "numbers go to the wire as they lie in memory");

template <class T>
requires std::is_arithmetic_v<T>
void AppendNumber(std::string& bytes, T number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof number); }

// Throws ERR_UNEXPECTED_EOF when the bytes run out.
class WireReader {
 public:
  explicit WireReader(std::string_view bytes) : rest_(bytes) {}

  std::string_view Take(size_t count) {
    if (count > rest_.size()) throw QuilletGlobal::ERR_UNEXPECTED_EOF;
    // exchange stores the shortened view and yields the old one, whose first `count` bytes are the
    // result.
    return std::exchange(rest_, rest_.substr(count)).substr(0, count);
  }

  template <class T>
  T Number() {
    T number;
    std::memcpy(&number, Take(sizeof number).data(), sizeof number);
    return number;
  }

 private:
  std::string_view rest_;
};

}  // namespace Quillet
