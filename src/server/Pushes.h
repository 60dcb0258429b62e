#pragma once
#include "net/protocol/message/QuilletSerializable.h"

namespace Internet::Data {
struct PlayerInfo;
}

namespace Server {

// What brings a client's record from `before` to `after`, in the order it must arrive, without the parts that the
// answer brings. Without an answer the change is the clock's. The messages share parts with `after`.
std::vector<Quillet::MessagePtr> PushesBetween(const Internet::Data::PlayerInfo& before,
                                               const Internet::Data::PlayerInfo& after,
                                               const Quillet::QuilletSerializable* answer);

}  // namespace Server
