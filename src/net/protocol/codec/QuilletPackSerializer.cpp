/*
 * Splits frames above the size limit into chunk frames and joins such chunks again.
 * ComposeSplitter numbers the slices, and LongPacketReader collects what LongPacketPicker unwraps
 * until index 0 closes the frame. The reader looks at no other index, so it relies on chunks
 * arriving in order.
 */
#include "net/protocol/codec/QuilletPackSerializer.h"

#include "net/protocol/QuilletLog.h"
#include "net/protocol/codec/Codec.h"
#include "net/protocol/message/QuilletGlobal.h"

namespace Quillet {

std::vector<std::string> QuilletPackSerializer::Pieces(std::string frame) const {
  if (frame.size() > QuilletGlobal::MAX_PACKET_SIZE) return ComposeSplitter(frame);
  std::vector<std::string> whole;
  whole.push_back(std::move(frame));
  return whole;
}

std::vector<std::string> QuilletPackSerializer::ComposeSplitter(std::string_view frame) const {
  std::vector<std::string> chunks;
  for (uint32_t index = 1; !frame.empty(); ++index) {
    const std::string_view slice = frame.substr(0, MAX_PACKET_WRITE_LEN);
    frame.remove_prefix(slice.size());
    // A frame of 20481 bytes gives slices of 8192, 8192 and 4097 with the indexes 1, 2 and 0.
    chunks.push_back(LongPacketCreator(slice, frame.empty() ? 0 : index));
  }
  return chunks;
}

std::string QuilletPackSerializer::LongPacketCreator(std::string_view slice, uint32_t index) const {
  ComposeData chunk;
  chunk.Idx = index;
  chunk.Data = engine::Share(Bytes(slice.begin(), slice.end()));
  // The chunk has transaction id 0; the real one lies in the header of the frame being sliced.
  return Codec::MarshalMessage(0, chunk, protocol_);
}

engine::Shared<ComposeData> QuilletPackSerializer::LongPacketPicker(std::string_view frame) const {
  if (Codec::UnmarshalHeader(frame).CmdId != QuilletTag::Compose) return nullptr;
  return std::dynamic_pointer_cast<ComposeData>(Codec::UnmarshalMessage(frame, protocol_));
}

std::optional<std::string_view> LongPacketReader::ReadLongPacket(std::string_view frame) {
  // The swap frees the last joined frame, which clear() need not do, and leaves joined_ empty for
  // the swap with collected_ below.
  std::string().swap(joined_);
  const engine::Shared<ComposeData> chunk = serializer_.LongPacketPicker(frame);
  if (!chunk) return frame;

  const bool isLast = chunk->Idx == 0;
  // The rest of a dropped frame is swallowed up to and including its last chunk, so the next one
  // starts afresh.
  if (discarding_) {
    discarding_ = !isLast;
    return std::nullopt;
  }
  if (chunk->Data) collected_.append(chunk->Data->begin(), chunk->Data->end());
  if (isLast) {
    joined_.swap(collected_);
    if (!joined_.empty()) return joined_;
  } else if (collected_.size() > PROTECT_LONG_PACKET_SIZE) {
    QuilletLog::Error("protect too long");
    std::string().swap(collected_);
    discarding_ = true;
  }
  return std::nullopt;
}

}  // namespace Quillet
