#pragma once
#include "engine/base/types/Described.h"

struct GameEventBase : engine::Polymorphic {
  DESCRIBED(GameEventBase)
};

// The base of what travels on the event bus. An event is delivered by its exact class, so each needs a description.
struct GameEvent : GameEventBase {
  DESCRIBED(GameEvent)
};
