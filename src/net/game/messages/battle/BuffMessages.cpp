/*
 * Describes the exchange about buffs in a battle, ids 12700 to 12704. GetBuffList and PickPushBuff
 * both lead to a list of buff ids, and PushBuff sends back the one chosen.
 */
#include "net/game/messages/battle/BuffMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(GetBuffList) {
  type.Inherits<QuilletSerializable>()
      .Message(12701)
      .Fields<&GetBuffList::Trigger, &GetBuffList::BuffListLen, &GetBuffList::NPCId, &GetBuffList::BuffTypeSetTrait>();
}

DESCRIBE(BuffList) { type.Inherits<QuilletSerializable>().Message(12700).Fields<&BuffList::Buffs>(); }

DESCRIBE(PushBuff) { type.Inherits<QuilletSerializable>().Message(12703).Fields<&PushBuff::BuffId>(); }

// Drop can be absent, so HasDrop should be checked before it is read.
DESCRIBE(RespPushBuff) {
  type.Inherits<QuilletSerializable>().Message(12702).Fields<&RespPushBuff::HasDrop, &RespPushBuff::Drop>();
}

DESCRIBE(PickPushBuff) {
  type.Inherits<QuilletSerializable>().Message(12704).Fields<&PickPushBuff::BuffTypeSetTrait>();
}

}  // namespace Internet::Data
