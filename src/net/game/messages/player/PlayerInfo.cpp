/*
 * Describes the complete player record and the empty request that asks for it.
 */
#include "net/game/messages/player/PlayerInfo.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

// The list names all 22 members in the order of the header. Most of them are nested messages
// described in their own files, so a change inside one of those needs no edit here.
DESCRIBE(PlayerInfo) {
  type.Inherits<QuilletSerializable>()
      .Message(12901)
      .Fields<&PlayerInfo::Id, &PlayerInfo::IdB64, &PlayerInfo::GameId, &PlayerInfo::ServerId,
              &PlayerInfo::ChapterState, &PlayerInfo::PlayerBag, &PlayerInfo::PlayerSlots, &PlayerInfo::PlayerBase,
              &PlayerInfo::PlayerGacha, &PlayerInfo::PlayerTime, &PlayerInfo::YieldStat, &PlayerInfo::MissionState,
              &PlayerInfo::SignState, &PlayerInfo::ItemNotInBagControl, &PlayerInfo::BusinessModControl,
              &PlayerInfo::HintState, &PlayerInfo::PlayerGift, &PlayerInfo::PlayerRecharge, &PlayerInfo::MailState,
              &PlayerInfo::Store, &PlayerInfo::BossFightInfo, &PlayerInfo::PlayerCount>();
}

DESCRIBE(GetPlayerInfo) { type.Inherits<QuilletSerializable>().Message(12900); }

}  // namespace Internet::Data
