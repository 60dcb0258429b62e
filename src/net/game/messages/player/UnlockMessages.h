#pragma once
// What is still closed to the player, and what opens it.
#include "net/game/messages/rewards/MissionMessages.h"

namespace Internet::Data {

// The condition that opens one module or item.
struct EventTarget : QuilletSerializable {
  bool Done = false;
  ListOf<Shared<MissionTarget>> Target;

  DESCRIBED(EventTarget)
};

struct ItemNotInBagControl : QuilletSerializable {
  MapOf<int32_t, bool> NotInBag;
  MapOf<int32_t, Shared<EventTarget>> Condition;

  DESCRIBED(ItemNotInBagControl)
};

struct BusinessModControl : QuilletSerializable {
  MapOf<BUSINESS_MOD, bool> BusinessModNotFlag;  // true: closed; a module without an entry is open
  MapOf<BUSINESS_MOD, Shared<EventTarget>> Condition;

  DESCRIBED(BusinessModControl)
};

}  // namespace Internet::Data
