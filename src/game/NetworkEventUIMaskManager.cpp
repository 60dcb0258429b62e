#include "game/NetworkEventUIMaskManager.h"

#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

Ref<NetworkEventUIMaskManager> NetworkEventUIMaskManager::Init() {
  UnInit();
  return this;
}

bool NetworkEventUIMaskManager::CheckEvent(const NetworkEvent& e) {
  if (current_) return false;
  current_ = e.type;
  return true;
}

bool NetworkEventUIMaskManager::OpenMask(const NetworkEvent& e) {
  if (!CheckEvent(e)) return false;
  EventManager::QueueEvent(UINetworkEventMaskEvent(UINetworkEventMaskEventType::OpenMask));
  return true;
}

void NetworkEventUIMaskManager::CloseMask(const NetworkEvent& e) {
  if (current_ != e.type) return;
  current_.reset();
  // A battle's end kills the ordinary waits, and would leave the screens covered.
  GameHelper::WaitSingle(
      0.5f, [] { EventManager::QueueEvent(UINetworkEventMaskEvent(UINetworkEventMaskEventType::CloseMask)); });
}

DESCRIBE(NetworkEventUIMaskManager) {
  using M = NetworkEventUIMaskManager;
  type.Methods<&M::UnInit, &M::OpenMask, &M::CheckEvent, &M::CloseMask>();
}
