/*
 * Describes the growth and buff events to the engine's type system, each with GameEvent as its
 * base and with its data fields if it has any.
 */
#include "framework/core/events/battle/GrowthEvents.h"

#include "engine/base/types/Describe.h"

// The field is mutable in the struct, so a listener that holds a const event can still clear the
// action.
DESCRIBE(InsideGrowEvent) { type.Inherits<GameEvent>().Fields<&InsideGrowEvent::AfterEventAction>(); }
DESCRIBE(InsideCoinUpdateEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(BuffSelectEvent) { type.Inherits<GameEvent>().Fields<&BuffSelectEvent::buffId>(); }
DESCRIBE(UISelectBuffEvent) { type.Inherits<GameEvent>().Fields<&UISelectBuffEvent::idx, &UISelectBuffEvent::type>(); }
DESCRIBE(UIBuffGetEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(GetInsideRandomBuffEvent) { type.Inherits<GameEvent>().Fields<&GetInsideRandomBuffEvent::buffId>(); }
DESCRIBE(BuffOnPushRecieveEvent) { type.Inherits<GameEvent>().Fields<&BuffOnPushRecieveEvent::Items>(); }
DESCRIBE(EnterChapterEvent) { type.Inherits<GameEvent>(); }
