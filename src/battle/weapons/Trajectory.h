#pragma once
#include "engine/base/types/Described.h"

// Straight, lobbed, dropped from above, or out and back.
DESCRIBED_ENUM(TrajectoryType, Normal, Parabola, Fall, Boomerang);
DESCRIBED_ENUM(TargetAimWay, FireForward, TargetFloor);

// The rhythm of a weapon's fire, in seconds.
struct ShooterProp {
  int consecutiveCount = 0;
  float consecutiveDur = 0;
  float fireInterval = 0;
  int fireLineCount = 1;

  DESCRIBED(ShooterProp)
};
