#pragma once
// The server decides which buffs a battle offers.
#include "net/game/messages/equipment/BagMessages.h"

namespace Internet::Data {

struct GetBuffList : QuilletSerializable {
  TRIGGER Trigger{};
  int32_t BuffListLen = 0;
  int32_t NPCId = 0;                      // 0 for a level-up and for a re-roll
  MapOf<int32_t, bool> BuffTypeSetTrait;  // sent empty

  DESCRIBED(GetBuffList)
};

struct BuffList : QuilletSerializable {
  ListOf<int32_t> Buffs;

  DESCRIBED(BuffList)
};

// Reports the player's pick.
struct PushBuff : QuilletSerializable {
  int32_t BuffId = 0;

  DESCRIBED(PushBuff)
};

struct RespPushBuff : QuilletSerializable {
  bool HasDrop = false;
  Shared<ItemAddInfo> Drop;

  DESCRIBED(RespPushBuff)
};

// Asks for a random buff: the first of the answered list.
struct PickPushBuff : QuilletSerializable {
  MapOf<int32_t, bool> BuffTypeSetTrait;  // the buff types to draw from

  DESCRIBED(PickPushBuff)
};

}  // namespace Internet::Data
