#pragma once
#include "app/GameStart.h"
#include "data/config/StaticDataUtils.h"
#include "data/player/PlayerData.h"
#include "framework/game/account/PlayerModel.h"
#include "support/EngineTest.h"

// Runs the game's start-up order; false when it failed.
inline bool StartGame() {
  const engine::Task<bool> start = GameStart::Run();
  return Sandbox::StepUntil([&] { return start.IsDone(); }) && start.Result();
}

// A test with the shipped tables and configuration, and the offline player's record.
class StartedGameTest : public GameTest {
 protected:
  void SetUp() override { ASSERT_TRUE(StartGame()); }

  static StaticDataUtils& Hub() { return *StaticDataUtils::Instance(); }
  static PlayerData& Player() { return *PlayerModel::LocalRecord(); }
};
