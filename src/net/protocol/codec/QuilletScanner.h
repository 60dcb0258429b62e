#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Quillet {

// Cuts a byte stream into frames by their length fields.
class QuilletScanner {
 public:
  void Feed(std::string_view bytes);
  // The next whole frame, valid until the next Feed; none while more bytes are needed. Throws ERR_PACKET_WRONG_FORMAT
  // at a length of 0 or above MAX_PACKET_SIZE.
  std::optional<std::string_view> Scan();

 private:
  std::string buffer_;
  size_t start_ = 0;  // of the unread bytes
};

}  // namespace Quillet
