/*
 * Builds and reads whole frames in either encoding. MarshalMessage appends the header and the body
 * and fills in the length last, when the size is known. UnmarshalMessage reads the id first, gets
 * a message of the class registered for it and lets that decode the body.
 */
#include "net/protocol/codec/Codec.h"

#include "engine/base/json/Json.h"
#include "net/protocol/codec/Wire.h"

namespace Quillet::Codec {

bool IsJson(QuilletMsgType encoding) {
  if (encoding != QuilletMsgType::JSON && encoding != QuilletMsgType::BINARY) {
    throw QuilletGlobal::ERR_UNIDENTIFIED_PROTOCOL;
  }
  return encoding == QuilletMsgType::JSON;
}

std::string MarshalMessage(uint32_t transId, const QuilletSerializable& message, QuilletMsgType encoding) {
  std::string frame;
  AppendNumber<uint16_t>(frame, 0);
  AppendNumber(frame, transId);
  if (IsJson(encoding)) {
    AppendNumber(frame, message.MsgId());
    engine::Json::Write(message.GetType(), dynamic_cast<const void*>(&message), frame);
  } else {
    frame += message.MarshalBinary();  // begins with the id
  }
  // Only the low 16 bits are kept: a frame of 70000 bytes says 4464.
  const auto total = static_cast<uint16_t>(frame.size());
  std::memcpy(frame.data(), &total, sizeof total);
  return frame;
}

BinaryMessage UnmarshalHeader(std::string_view frame) {
  WireReader reader(frame);
  // Braces evaluate from left to right, which these three reads from one reader depend on.
  return {reader.Number<uint16_t>(), reader.Number<uint32_t>(), QuilletTag{reader.Number<uint16_t>()}};
}

MessagePtr UnmarshalMessage(std::string_view frame, QuilletMsgType encoding) {
  // A binary body begins with the message id, so it starts at 6 and not at 8.
  const size_t bodyStart = IsJson(encoding) ? QuilletGlobal::JSON_HEADER_SIZE : QuilletGlobal::HEADER_SIZE;
  const MessagePtr message = QuilletSerializable::GetTypeInterface(UnmarshalHeader(frame).CmdId);
  message->Unmarshal(frame.substr(bodyStart), encoding);
  return message;
}

}  // namespace Quillet::Codec

namespace Quillet {

std::string BinaryMessage::MarshalBinary() const {
  return Codec::MarshalMessage(TransId, *Body, QuilletMsgType::BINARY);
}

void BinaryMessage::UnmarshalBinary(std::string_view frame) {
  // Decoding comes first, so a throw leaves this object unchanged.
  const MessagePtr body = Codec::UnmarshalMessage(frame, QuilletMsgType::BINARY);
  *this = Codec::UnmarshalHeader(frame);
  Body = body;
}

}  // namespace Quillet
