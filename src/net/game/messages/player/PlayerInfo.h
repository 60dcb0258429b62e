/*
 * Gathers the separate parts of a player's state, from bag and slots to mail and store, into one
 * record that can be sent whole. The parts are held through Shared and keep their own message
 * types, which is why so many message headers are included.
 */
#pragma once
#include "net/game/messages/battle/ChapterMessages.h"
#include "net/game/messages/battle/RankMessages.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/equipment/SlotMessages.h"
#include "net/game/messages/player/GrowthMessages.h"
#include "net/game/messages/player/HintMessages.h"
#include "net/game/messages/player/PlayerMessages.h"
#include "net/game/messages/player/UnlockMessages.h"
#include "net/game/messages/rewards/GachaMessages.h"
#include "net/game/messages/rewards/MailMessages.h"
#include "net/game/messages/rewards/MissionMessages.h"
#include "net/game/messages/rewards/SignMessages.h"
#include "net/game/messages/rewards/StoreMessages.h"
#include "net/game/messages/rewards/YieldMessages.h"

namespace Internet::Data {

// The whole player record: fetched after connecting, and pushed.
struct PlayerInfo : QuilletSerializable {
  int64_t Id = 0;
  Text IdB64;  // the id as text
  Text GameId;
  int32_t ServerId = 0;
  // The word struct is needed in these members because each has the name of its type, which it
  // would otherwise hide. It also means that a type whose header is not included is silently
  // declared as a new incomplete one, so keep the includes complete.
  Shared<struct ChapterState> ChapterState;
  Shared<struct PlayerBag> PlayerBag;
  Shared<struct PlayerSlots> PlayerSlots;
  Shared<struct PlayerBase> PlayerBase;
  Shared<struct PlayerGacha> PlayerGacha;
  Shared<struct PlayerTime> PlayerTime;
  Shared<struct YieldStat> YieldStat;
  Shared<struct MissionState> MissionState;
  Shared<struct SignState> SignState;
  Shared<struct ItemNotInBagControl> ItemNotInBagControl;
  Shared<struct BusinessModControl> BusinessModControl;
  Shared<struct HintState> HintState;
  Shared<struct PlayerGift> PlayerGift;
  Shared<struct PlayerRecharge> PlayerRecharge;
  Shared<struct MailState> MailState;
  Shared<struct Store> Store;
  Shared<struct BossFightInfo> BossFightInfo;
  Shared<struct PlayerCount> PlayerCount;

  DESCRIBED(PlayerInfo)
};

struct GetPlayerInfo : QuilletSerializable {
  DESCRIBED(GetPlayerInfo)
};

}  // namespace Internet::Data
