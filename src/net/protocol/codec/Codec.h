#pragma once
// A frame is [u16 total length][u32 transaction id][u16 message id][body], little-endian. Transaction id 0 marks
// what is neither a request nor a reply. All of this may run on any thread.
#include "net/protocol/message/QuilletSerializable.h"
#include "net/protocol/message/QuilletTag.h"

namespace Quillet {

// A frame's header.
struct BinaryMessage {
  uint16_t Len = 0;  // the low 16 bits; only a stream of frames is cut by it
  uint32_t TransId = 0;
  QuilletTag CmdId = QuilletTag::End;
  MessagePtr Body = nullptr;  // only as an envelope

  static constexpr uint16_t MsgId() { return 40; }
  // The envelope is the whole binary frame of Body.
  std::string MarshalBinary() const;
  void UnmarshalBinary(std::string_view frame);
};

// For callers that keep a frame without decoding it.
struct MessageHeader {
  uint16_t cmdId = 0, length = 0;
  uint32_t transId = 0;
  Bytes body;
};

namespace Codec {

// Throws ERR_UNIDENTIFIED_PROTOCOL for what is neither JSON nor BINARY, as all below do.
bool IsJson(QuilletMsgType encoding);

std::string MarshalMessage(uint32_t transId, const QuilletSerializable& message, QuilletMsgType encoding);
// The same for both encodings. Throws ERR_UNEXPECTED_EOF.
BinaryMessage UnmarshalHeader(std::string_view frame);
// Throws when the id is not registered or the body does not fit its class.
MessagePtr UnmarshalMessage(std::string_view frame, QuilletMsgType encoding);

}  // namespace Codec
}  // namespace Quillet
