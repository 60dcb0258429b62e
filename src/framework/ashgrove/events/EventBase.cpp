/*
 * Lists each EventContainer with the EventManager as it wakes and takes it out again when it is
 * destroyed.
 */
#include "framework/ashgrove/events/EventBase.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/events/EventManager.h"

namespace Ashgrove::Events::inline Core {

void EventContainer::OnWake() { EventManager::I()->RegistContainer(*this); }

void EventContainer::OnDestroy() {
  // The manager may already be gone by now, and then there is no list to leave.
  if (const auto manager = EventManager::Existing()) manager->RemoveContainer(*this);
}

DESCRIBE(EventArgument) { type.Fields<&EventArgument::TargetGuids, &EventArgument::Arguments>(); }
DESCRIBE(EventBase) { type.Inherits<Component>().Fields<&EventBase::guid>(); }
DESCRIBE(EventContainer) { type.Inherits<EventBase>().Methods<&EventContainer::Execute>(); }

}  // namespace Ashgrove::Events::inline Core
