/*
 * Describes the two event bases and links the second to the first.
 */
#include "framework/core/GameEvent.h"

#include "engine/base/types/Describe.h"

DESCRIBE(GameEventBase) {}
DESCRIBE(GameEvent) { type.Inherits<GameEventBase>(); }
