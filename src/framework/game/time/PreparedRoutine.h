#pragma once
#include "engine/scene/loop/Routine.h"

// A script's values are copied and a Routine cannot be, so a script holds the call that makes it.
struct PreparedRoutine {
  std::function<engine::Routine()> Make;

  DESCRIBED(PreparedRoutine)
};
