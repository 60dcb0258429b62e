#pragma once
#include <mutex>

#include "support/server/SamplePlayer.h"
#include "support/server/StandInServer.h"

// What the stand-in knows. It reads no design tables; the ids below are those of demo/tables.
struct StandInWorld {
  Internet::Data::PlayerInfo Player = SamplePlayer::NewPlayer();
  // By level index. Index 0 is the start room, which the client enters and wins without a battle.
  engine::Dictionary<int32_t, std::vector<int32_t>> LevelsByChapter = {
      {SamplePlayer::FirstChapter, {1010001, 1010002, 1010004, 1010003, 1010006, 1010005, 1010008}}};
  std::vector<int32_t> Buffs = {2001, 2002, 2004};  // on offer
  engine::Dictionary<std::string, std::string> CloudSave;
  int32_t RewardCoins = 100;  // what every reward consists of
};

// A stand-in server that answers all of the game's requests from one player's record, and keeps that record up to
// date. Nothing has a price, but what is used or named must exist. A change of the bag is pushed before the answer.
// Whatever a test scripts takes the place of these answers.
class StandInGame : public StandInServer {
 public:
  StandInGame();

  // Reads or changes the world while no request does.
  void WithWorld(const std::function<void(StandInWorld&)>& use);

 private:
  struct State;
  std::shared_ptr<State> state_;  // shared with the handlers, whose thread ends after this class has
};
