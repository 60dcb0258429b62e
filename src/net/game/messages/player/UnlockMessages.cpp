#include "net/game/messages/player/UnlockMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(EventTarget) {
  type.Inherits<QuilletSerializable>().Message(12007).Fields<&EventTarget::Done, &EventTarget::Target>();
}

DESCRIBE(ItemNotInBagControl) {
  type.Inherits<QuilletSerializable>()
      .Message(13600)
      .Fields<&ItemNotInBagControl::NotInBag, &ItemNotInBagControl::Condition>();
}

DESCRIBE(BusinessModControl) {
  type.Inherits<QuilletSerializable>()
      .Message(13601)
      .Fields<&BusinessModControl::BusinessModNotFlag, &BusinessModControl::Condition>();
}

}  // namespace Internet::Data
