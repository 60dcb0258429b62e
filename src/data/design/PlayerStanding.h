#pragma once
#include "engine/base/Callback.h"

namespace Vantrel::Data {

// What a few tables ask about the player. The layers above fill it in at start-up; until then the answers are 0.
struct PlayerStanding {
  engine::Function<int()> Level;  // of the local record
  engine::Function<float()> CalcPlayerCE;

  static PlayerStanding& Get();
};

}  // namespace Vantrel::Data
