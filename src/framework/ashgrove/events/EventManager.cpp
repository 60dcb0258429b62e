/*
 * Keeps the tables through which raised events reach their containers and controllers find
 * emitters. A container stands in two of them, in its event id's list and under its guid, and both
 * must change together. Raising an event reads only the list by id, then narrows it by the target
 * guids.
 */
#include "framework/ashgrove/events/EventManager.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ashgrove::Events {
namespace {

const std::string& EventIdOf(const EventContainer& container) {
  // The id belongs to the container's type, so all instances of a type share it. A missing or
  // empty one throws before any table is touched.
  const auto* name = container.GetType().Attributes.Find<EventNameAttribute>();
  if (!name || name->Id.empty()) throw Exceptions::EventAttributeNotFoundException(container.GetType());
  return name->Id;
}

std::string DisplayText(const Component& component) {
  return Format("{0} ({1})", component.Owner().Name(), component.GetType().FullName);
}

}  // namespace

AT_STAGE(StartFrameworkEvents, Stage::BeforeFirstScene) { EventManager::Init(); }

void EventManager::Init() {
  EventManager& manager = *I();
  manager.receivers_.Clear();
  manager.containers_.Clear();
  manager.emitters_.Clear();
}

void EventManager::RegistContainer(EventContainer& container) {
  const std::string& id = EventIdOf(container);
  // The guid lookup catches another container under the same guid. The count catches this
  // container if its guid has changed since it registered.
  if (GetContainerById(container.guid) || std::ranges::count(receivers_.ValueOr(id), Ref(&container)) > 0)
    return Log::Error("Event {0} has already registed!", DisplayText(container));
  receivers_[id].push_back(container);
  containers_.Set(container.guid, container);
}

void EventManager::RemoveContainer(EventContainer& container) {
  const std::string& id = EventIdOf(container);
  auto* const receivers = receivers_.Find(id);
  if (!receivers) return Log::Error("Event {0} not found!", id);
  // The guid entry goes only if this very container was listed, so one that was refused for a
  // taken guid cannot evict the holder.
  if (std::erase(*receivers, Ref(&container)) > 0) containers_.Remove(container.guid);
  // This comes last because it ends the life of the list that the pointer refers to.
  if (receivers->empty()) receivers_.Remove(id);
}

void EventManager::RegistEmitter(EventEmitter& emitter) {
  if (GetEmitterById(emitter.guid)) return Log::Error("Emitter {0} has already registed!", DisplayText(emitter));
  emitters_.Set(emitter.guid, emitter);
}

void EventManager::RemoveEmitter(EventEmitter& emitter) {
  // Compares the object and not just the guid, for the same reason as with containers.
  if (GetEmitterById(emitter.guid).Get() != &emitter) return Log::Error("Emitter {0} not found!", DisplayText(emitter));
  emitters_.Remove(emitter.guid);
}

void EventManager::RaiseEvent(const std::optional<std::string>& id, const EventArgument& argument) {
  if (!id) throw std::invalid_argument("Type cannot be null");
  for (const Ref<EventContainer>& container : receivers_.ValueOr(*id)) {
    // No targets means every container of the id. A guid listed twice still runs its container
    // once, as the count is only tested for being above zero.
    if (container && (argument.TargetGuids.empty() || std::ranges::count(argument.TargetGuids, container->guid) > 0))
      container->Execute(argument.Arguments);
  }
}

DESCRIBE(EventManager) {
  using Self = EventManager;
  type.ExecutionOrder(Config::ExecutionOrder::EVENT_MANAGER)
      .Methods<&Self::Init, &Self::RegistContainer, &Self::RemoveContainer, &Self::RegistEmitter, &Self::RemoveEmitter,
               &Self::RaiseEvent, &Self::GetContainerById, &Self::GetEmitterById>();
}

}  // namespace Ashgrove::Events
