/*
 * Describes the shared yes-or-no answer, a map of flags, and the messages that store and fetch a
 * player's texts.
 */
#include "net/game/messages/player/CommonMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(CommonResp) { type.Inherits<QuilletSerializable>().Message(12000).Fields<&CommonResp::OK>(); }

DESCRIBE(KeyIntValBool) { type.Inherits<QuilletSerializable>().Message(11900).Fields<&KeyIntValBool::Map>(); }

// Serves twice: alone it is a write request, and inside GetSaveData::Values it is one fetched
// text.
DESCRIBE(SaveData) { type.Inherits<QuilletSerializable>().Message(12005).Fields<&SaveData::Key, &SaveData::Value>(); }

DESCRIBE(LoadData) { type.Inherits<QuilletSerializable>().Message(12006).Fields<&LoadData::Key>(); }

DESCRIBE(GetSaveData) { type.Inherits<QuilletSerializable>().Message(12008).Fields<&GetSaveData::Values>(); }

}  // namespace Internet::Data
