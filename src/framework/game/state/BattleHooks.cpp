/*
 * Keeps the one shared set of hooks, made on first use and emptied at shutdown.
 */
#include "framework/game/state/BattleHooks.h"

#include "engine/scene/Application.h"

BattleHooks& BattleHooks::Get() {
  static BattleHooks hooks;
  return hooks;
}

AT_STAGE(ForgetBattleHooks, engine::Stage::Shutdown) { BattleHooks::Get() = {}; }
