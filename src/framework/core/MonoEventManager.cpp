/*
 * Ties the event bus to the application's life: waking makes sure that it exists, each frame
 * drains it, and quitting clears its listeners and queue.
 */
#include "framework/core/MonoEventManager.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/config/ExecutionOrder.h"
#include "framework/core/EventManager.h"

void MonoEventManager::OnWake() {
  MonoSingleton::OnWake();
  EventManager::Instance().Check();
}

void MonoEventManager::OnFrame() { EventManager::Instance().Drain(); }

void MonoEventManager::OnApplicationQuit() { EventManager::Instance().Dispose(); }

DESCRIBE(MonoEventManager) { type.ExecutionOrder(Ashgrove::Config::ExecutionOrder::PREFAB_BINDER - 1); }
