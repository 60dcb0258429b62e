#pragma once
#include "battle/objects/traps/Trap.h"
#include "framework/core/Holder.h"

class EmissionRayCtrl;
struct EmissionShutEvent;

// A laser fence: it warns and fires its beam, a Loop again and again. Times are in seconds.
class LaserTrap : public Holder<Trap> {
 public:
  engine::Ref<EmissionRayCtrl> emission;
  float startDelay = 1;
  float cycleDuring = 1;  // from a shot's end to the next shot
  float warnDuring = 1;   // the last part of either
  engine::Ref<engine::Object> tableData;

  void OnClose() override;

 protected:
  void OnWake() override;

 private:
  engine::Routine FirstShot();
  engine::Routine NextShot();
  engine::Routine WaitAndWarn(float seconds);
  void OnBeamShut(const EmissionShutEvent& event);

  DESCRIBED(LaserTrap)
};
