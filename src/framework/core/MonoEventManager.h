#pragma once
#include "framework/core/MonoSingleton.h"

// The pump of the event bus: it drains the queue before any other component's frame hook. Events wait until it exists.
class MonoEventManager : public MonoSingleton<MonoEventManager> {
 public:
  void OnApplicationQuit() override;

 protected:
  void OnWake() override;
  void OnFrame() override;

  DESCRIBED(MonoEventManager)
};
