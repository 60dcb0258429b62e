/*
 * Describes the protocol's own messages by id and travelling fields. The binary form carries no
 * field names, so the order of the fields in a list is part of the protocol.
 */
#include "net/protocol/message/BuiltInMessages.h"

#include "engine/base/types/Describe.h"
#include "net/protocol/message/QuilletTag.h"

namespace Quillet {

Ping Ping::Create() {
  Ping ping;
  ping.Time = engine::DateTime::Now();
  return ping;
}

// LongPacketPicker tells a chunk by this id and then casts to this class, so both must stay
// paired.
DESCRIBE(ComposeData) {
  type.Inherits<QuilletSerializable>()
      .Message(IdOf(QuilletTag::Compose))
      .Fields<&ComposeData::Idx, &ComposeData::Data>();
}
DESCRIBE(Ping) {
  type.Inherits<QuilletSerializable>().Message(IdOf(QuilletTag::Ping)).Fields<&Ping::Time>().Methods<&Ping::Create>();
}
DESCRIBE(Pong) { type.Inherits<QuilletSerializable>().Message(IdOf(QuilletTag::Pong)).Fields<&Pong::Time>(); }
DESCRIBE(HandShake) {
  type.Inherits<QuilletSerializable>().Message(IdOf(QuilletTag::HandShake)).Fields<&HandShake::Data>();
}
DESCRIBE(ComposeTest) {
  type.Inherits<QuilletSerializable>().Message(34005).Fields<&ComposeTest::Data, &ComposeTest::Name>();
}

}  // namespace Quillet
