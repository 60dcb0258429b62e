#pragma once
#include "battle/objects/traps/Trap.h"
#include "engine/base/Dictionary.h"

class Actor;

// Slows the actors that are inside it, by a buff of the scripts.
class SlowDownTrap : public Trap {
 public:
  float slowDownPercent = 50;
  engine::Dictionary<int, int> MapIDToTempSpeedDown;  // the buff of each slowed actor

  void Init(float damage, float range, float lifeTime) override;
  void OnClose() override;

 protected:
  void OnEnter(engine::Collider& other) override;
  void OnExit(engine::Collider& other) override;

 private:
  void Release(Actor& actor);

  DESCRIBED(SlowDownTrap)
};
