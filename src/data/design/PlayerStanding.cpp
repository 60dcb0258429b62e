#include "data/design/PlayerStanding.h"

#include "engine/scene/Application.h"

namespace Vantrel::Data {

PlayerStanding& PlayerStanding::Get() {
  static PlayerStanding standing;
  return standing;
}

AT_STAGE(ForgetPlayerStanding, engine::Stage::Shutdown) { PlayerStanding::Get() = {}; }

}  // namespace Vantrel::Data
