#include "data/player/PlayerSystems.h"

#include "engine/scene/Application.h"

PlayerSystems& PlayerSystems::Get() {
  static PlayerSystems systems;
  return systems;
}

AT_STAGE(ForgetPlayerSystems, engine::Stage::Shutdown) { PlayerSystems::Get() = {}; }
