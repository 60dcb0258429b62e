#pragma once
// The tagged binary encoding. A message is its 16-bit id and a block: a count byte, each field as a 16-bit QuilletTag
// and a value, and a 16-bit 0.
#include "net/protocol/message/QuilletSerializable.h"

namespace Quillet::BinaryForm {

inline constexpr int MaxDepth = 64;

// Throws ERR_UNSUPPORT_TYPE for an absent field and for a type without a tag, and ERR_PACKET_WRONG_FORMAT for a text
// of more than 65535 bytes.
std::string Write(const QuilletSerializable& message);

// Throws ERR_UNEXPECTED_EOF, ERR_UNSUPPORT_TYPE for an unknown tag, ERR_TYPE_NOT_MATCH for a value that is not of its
// field's kind, and ERR_PACKET_WRONG_FORMAT for too many values or too deep a nesting.
void Read(std::string_view bytes, QuilletSerializable& message);

}  // namespace Quillet::BinaryForm
