#pragma once
// A server's side of what travels on the wire.
#include "net/protocol/message/QuilletSerializable.h"
#include "net/protocol/transport/Http.h"

// Throws for a post that is no multipart form, or names a field twice.
Quillet::Form ReadForm(std::string_view contentType, std::string_view body);

// One frame, or the chunks of a long one. A push has the transaction 0.
std::vector<std::string> FramesOf(uint32_t transId, const Quillet::QuilletSerializable& message,
                                  Quillet::QuilletMsgType protocol);
