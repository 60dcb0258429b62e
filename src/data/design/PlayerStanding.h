#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Nullable.h"

namespace Internet::Data {
struct PlayerInfo;
}

namespace Vantrel::Data {

// What a few tables ask about the player. The layers above fill it in at start-up; until then the answers are 0 and
// none.
struct PlayerStanding {
  engine::Function<int()> Level;  // of the local record
  engine::Function<float()> CalcPlayerCE;
  engine::Function<engine::Shared<Internet::Data::PlayerInfo>()> ServerRecord;

  static PlayerStanding& Get();
};

}  // namespace Vantrel::Data
