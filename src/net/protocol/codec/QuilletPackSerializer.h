#pragma once
#include <optional>

#include "net/protocol/message/BuiltInMessages.h"

namespace Quillet {

inline constexpr size_t MAX_PACKET_WRITE_LEN = 8192;         // of a chunk's slice
inline constexpr size_t PROTECT_LONG_PACKET_SIZE = 4194304;  // a frame that grows beyond it is dropped

// Cuts a long frame into slices and wraps each in a chunk frame of its own. For any thread.
class QuilletPackSerializer {
 public:
  explicit QuilletPackSerializer(QuilletMsgType protocol) : protocol_(protocol) {}

  // What goes to the wire for a frame: itself, or its chunks when it is longer than MAX_PACKET_SIZE.
  std::vector<std::string> Pieces(std::string frame) const;

  std::vector<std::string> ComposeSplitter(std::string_view frame) const;
  std::string LongPacketCreator(std::string_view slice, uint32_t index) const;
  // Absent when the frame is no chunk.
  engine::Shared<ComposeData> LongPacketPicker(std::string_view frame) const;

 private:
  QuilletMsgType protocol_;
};

// Joins the chunks that arrive on one connection, in their order of arrival.
class LongPacketReader {
 public:
  explicit LongPacketReader(QuilletMsgType protocol) : serializer_(protocol) {}

  // The frame itself when it is no chunk, the joined frame at its last chunk, and else none. It is valid until the
  // next call.
  std::optional<std::string_view> ReadLongPacket(std::string_view frame);

 private:
  QuilletPackSerializer serializer_;
  std::string collected_;
  std::string joined_;
  bool discarding_ = false;  // the rest of a frame that was too long
};

}  // namespace Quillet
