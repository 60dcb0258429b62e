/*
 * Buffers received bytes and cuts them at each frame's length field; after a Feed, Scan is called
 * until it gives none.
 */
#include "net/protocol/codec/QuilletScanner.h"

#include "net/protocol/codec/Wire.h"

namespace Quillet {

void QuilletScanner::Feed(std::string_view bytes) {
  // Bytes already read are dropped only here, which keeps the views from Scan valid until now.
  buffer_.erase(0, std::exchange(start_, 0));
  buffer_ += bytes;
}

std::optional<std::string_view> QuilletScanner::Scan() {
  const std::string_view unread = std::string_view(buffer_).substr(start_);
  if (unread.size() < QuilletGlobal::HEADER_SIZE) return std::nullopt;
  const uint16_t total = WireReader(unread).Number<uint16_t>();
  if (total == 0 || total > QuilletGlobal::MAX_PACKET_SIZE) throw QuilletGlobal::ERR_PACKET_WRONG_FORMAT;
  if (unread.size() < total) return std::nullopt;
  start_ += total;
  return unread.substr(0, total);
}

}  // namespace Quillet
