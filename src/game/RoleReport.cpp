#include "game/RoleReport.h"

#include "engine/base/text/Format.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "net/game/messages/player/PlayerMessages.h"

using engine::ToString;
using Internet::Data::ITEM_TYPE;

YemtRole RoleOf(RecordView record, std::string idText) {
  return {.str_0 = ToString(record->Id),
          .str_1 = record->PlayerBase->Nickname.value_or(""),
          .str_2 = ToString(record->ServerId),
          .str_4 = ToString(record.Level()),
          .str_5 = "0",
          .str_6 = std::move(idText),
          .str_7 = "0",
          .str_8 = ToString(record.ItemCount(static_cast<int>(ITEM_TYPE::COIN))),
          .str_9 = ToString(record.ItemCount(static_cast<int>(ITEM_TYPE::DIAMOND)))};
}
