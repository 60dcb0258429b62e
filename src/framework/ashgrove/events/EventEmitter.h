#pragma once
#include "engine/assets/Asset.h"
#include "framework/ashgrove/events/EventBase.h"

namespace Ashgrove::Events::inline Core {

// One event to raise.
struct EventEmitterHandler {
  std::string eventId;
  std::vector<std::string> targetGuids;
  std::vector<std::string> arguments;

  DESCRIBED(EventEmitterHandler)
};

class EventEmitter : public EventBase {
 public:
  std::vector<EventEmitterHandler> handlers;
  bool Finished = false;  // set by its controller
  int ExecuteTimes = 0;

  // Raises all handlers, whatever a controller's limits are.
  void RaiseEvent();
  void Reset();

 protected:
  void OnWake() override;
  void OnDestroy() override;

  DESCRIBED(EventEmitter)
};

// Fires the emitter beside it, a limited number of times and only after others have finished.
class EventEmitController : public engine::Component {
 public:
  engine::Ref<EventEmitter> Emitter;
  std::vector<std::string> preEmitter;       // guids; one that names no emitter does not hold it back
  int maxExecTimes = 0;                      // 0 or less: no limit
  engine::Ref<engine::Asset> nodeGraphData;  // kept for editing tools

  virtual void RaiseEvent();
  virtual void Reset();

 protected:
  void OnWake() override { Emitter = GetComponent<EventEmitter>(); }

 private:
  bool IsUsedUp() const { return maxExecTimes >= 1 && Emitter->ExecuteTimes >= maxExecTimes; }

  DESCRIBED(EventEmitController)
};

}  // namespace Ashgrove::Events::inline Core
