/*
 * Gives errors their throwing and copying, and describes them to the type system. ErrorKind
 * overrides Throw and Clone, so an error held through an ErrorPtr is still thrown and copied as
 * its own kind.
 */
#include "net/protocol/message/QuilletError.h"

#include "engine/base/text/Format.h"
#include "engine/base/types/Describe.h"
#include "net/protocol/message/QuilletTag.h"

namespace Quillet {

// `throw *this` copies by the static type, which is why ErrorKind must override this for the
// kinds.
void QuilletError::Throw() const { throw *this; }
ErrorPtr QuilletError::Clone() const { return std::make_shared<QuilletError>(*this); }
uint16_t QuilletError::MsgId() const { return IdOf(QuilletTag::Error); }

std::string QuilletNetworkError::ToString() const { return engine::Format("{0}: {1}", Code, Message); }

DESCRIBE(QuilletError) {
  type.Inherits<QuilletSerializable>()
      .Message(IdOf(QuilletTag::Error))
      .Field<&QuilletError::Code>("code")
      .Field<&QuilletError::Message>("message")
      .State<&QuilletError::Code, &QuilletError::Message>()
      .Constructor<int32_t, std::string>()
      .Methods<&QuilletError::ErrCode, &QuilletError::Msg, &QuilletError::Equal>();
}
DESCRIBE(QuilletInnerError) { type.Inherits<QuilletError>(); }
DESCRIBE(QuilletNetworkError) { type.Inherits<QuilletError>().Methods<&QuilletNetworkError::ToString>(); }
DESCRIBE(QuilletServerError) { type.Inherits<QuilletError>(); }

}  // namespace Quillet
