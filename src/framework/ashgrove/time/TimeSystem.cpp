/*
 * Keeps one process-wide list of time handlers and answers which exist and which lie near a point.
 * A TimeController joins the list when enabled and leaves it when disabled, so queries see the
 * enabled controllers. Both queries return copies, which a caller may walk while handlers come and
 * go.
 */
#include "framework/ashgrove/time/TimeSystem.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::TimeSystem {
namespace TimeSystemManager {
namespace {
// Initialized at compile time, so a Register from another static initializer finds it ready.
constinit std::vector<Ref<ITimeHandler>> systems;
}

void Register(Ref<ITimeHandler> handler) {
  if (handler && std::find(systems.begin(), systems.end(), handler) == systems.end()) systems.push_back(handler);
}

void Unregister(Ref<ITimeHandler> handler) { std::erase(systems, handler); }

std::vector<Ref<ITimeHandler>> TimeSystems() {
  // Register refuses null, so an empty reference here is a handler that has gone since.
  std::erase_if(systems, [](const Ref<ITimeHandler>& handler) { return !handler; });
  return systems;
}

std::vector<Ref<ITimeHandler>> GetInRange(Vector3 center, float distance) {
  std::vector<Ref<ITimeHandler>> near = TimeSystems();
  std::erase_if(near, [&](const Ref<ITimeHandler>& handler) {
    // A handler exactly at the distance is left out.
    return Distance(handler->BindedObject()->GetTransform().Position(), center) >= distance;
  });
  return near;
}

DESCRIBE_NAMESPACE(Ashgrove::TimeSystem::TimeSystemManager) {
  type.Methods<&Register, &Unregister, &GetInRange>().Properties<&TimeSystems>();
}

}  // namespace TimeSystemManager

void TimeController::SetTimeScale(float scale) {
  // The new scale is stored first, so OnTimeScaleChanged already reads it.
  if (std::exchange(timescale_, scale) != scale) OnTimeScaleChanged();
}

void TimeController::OnEnable() { TimeSystemManager::Register(this); }
void TimeController::OnDisable() { TimeSystemManager::Unregister(this); }

DESCRIBE(ITimeHandler) {
  type.Properties<&ITimeHandler::BindedObject>()
      .Property<&ITimeHandler::TimeScale, &ITimeHandler::SetTimeScale>()
      .Methods<&ITimeHandler::OnTimeScaleChanged, &ITimeHandler::ResetTimeScale>();
}

DESCRIBE(TimeController) {
  type.Inherits<Component>().Implements<ITimeHandler>().Field<&TimeController::timescale_>("timescale");
}

}  // namespace Ashgrove::TimeSystem
