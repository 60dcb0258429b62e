/*
 * Turns a configured list of events into calls on the event manager, and lets a controller limit
 * and order them. An emitter enters itself in the manager on waking and leaves on destruction, so
 * controllers can find it by guid. The controller reads the emitter's run count, which direct
 * raises also increase, and sets the finished flag that other controllers wait for.
 */
#include "framework/ashgrove/events/EventEmitter.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/events/EventManager.h"

namespace Ashgrove::Events::inline Core {

void EventEmitter::OnWake() { EventManager::I()->RegistEmitter(*this); }

void EventEmitter::OnDestroy() {
  if (const auto manager = EventManager::Existing()) manager->RemoveEmitter(*this);
}

void EventEmitter::RaiseEvent() {
  ++ExecuteTimes;
  // The loop walks a copy, so a receiver that changes the handlers meanwhile cannot invalidate it.
  for (const EventEmitterHandler& handler : std::vector(handlers))
    EventManager::I()->RaiseEvent(handler.eventId, {handler.targetGuids, handler.arguments});
}

void EventEmitter::Reset() {
  Finished = false;
  ExecuteTimes = 0;
}

void EventEmitController::RaiseEvent() {
  if (IsUsedUp()) return;
  for (const std::string& guid : preEmitter) {
    if (const auto earlier = EventManager::I()->GetEmitterById(guid); earlier && !earlier->Finished) return;
  }
  Emitter->RaiseEvent();
  // With a limit of 2, the second raise sets the flag and a third returns at the top. Without a
  // limit the flag is not set here.
  if (IsUsedUp()) Emitter->Finished = true;
}

void EventEmitController::Reset() {
  if (Emitter) Emitter->Reset();
}

DESCRIBE(EventEmitterHandler) {
  type.Fields<&EventEmitterHandler::eventId, &EventEmitterHandler::targetGuids, &EventEmitterHandler::arguments>();
}

DESCRIBE(EventEmitter) {
  type.Inherits<EventBase>()
      .Fields<&EventEmitter::handlers>()
      .State<&EventEmitter::Finished, &EventEmitter::ExecuteTimes>()
      .Methods<&EventEmitter::RaiseEvent, &EventEmitter::Reset>();
}

DESCRIBE(EventEmitController) {
  using Self = EventEmitController;
  type.Inherits<Component>()
      .Requires<EventEmitter>()
      .Fields<&Self::preEmitter, &Self::maxExecTimes, &Self::nodeGraphData>()
      .State<&Self::Emitter>()
      .Methods<&Self::RaiseEvent, &Self::Reset>();
}

}  // namespace Ashgrove::Events::inline Core
