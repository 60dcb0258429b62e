#pragma once
// Buffs and growth within a battle.
#include "framework/core/events/Payloads.h"
#include "framework/core/events/UIEventType.h"

// A cleared room's experience is to be granted. The listener calls the action when it is done, and clears it.
struct InsideGrowEvent : GameEvent {
  mutable engine::Callback<> AfterEventAction;

  InsideGrowEvent() = default;
  explicit InsideGrowEvent(engine::Callback<> afterEventAction) : AfterEventAction(std::move(afterEventAction)) {}

  DESCRIBED(InsideGrowEvent)
};

struct InsideCoinUpdateEvent : GameEvent {
  DESCRIBED(InsideCoinUpdateEvent)
};

struct BuffSelectEvent : GameEvent {
  int buffId = 0;

  BuffSelectEvent() = default;
  explicit BuffSelectEvent(int buffId) : buffId(buffId) {}

  DESCRIBED(BuffSelectEvent)
};

// The choice screen picked the offer at this index, of that kind of offer.
struct UISelectBuffEvent : GameEvent {
  int idx = 0;
  UIEventType type{};

  UISelectBuffEvent() = default;
  UISelectBuffEvent(int idx, UIEventType type) : idx(idx), type(type) {}

  DESCRIBED(UISelectBuffEvent)
};

struct UIBuffGetEvent : GameEvent {
  DESCRIBED(UIBuffGetEvent)
};

struct GetInsideRandomBuffEvent : GameEvent {
  int buffId = 0;

  GetInsideRandomBuffEvent() = default;
  explicit GetInsideRandomBuffEvent(int buffId) : buffId(buffId) {}

  DESCRIBED(GetInsideRandomBuffEvent)
};

struct BuffOnPushRecieveEvent : GameEvent {
  engine::Shared<Internet::Data::ItemAddInfo> Items;

  BuffOnPushRecieveEvent() = default;
  explicit BuffOnPushRecieveEvent(engine::Shared<Internet::Data::ItemAddInfo> items) : Items(std::move(items)) {}

  DESCRIBED(BuffOnPushRecieveEvent)
};

struct EnterChapterEvent : GameEvent {
  DESCRIBED(EnterChapterEvent)
};
