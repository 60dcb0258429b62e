#pragma once
#include "../Soak.h"
#include "Monkey.h"

// A trial in which the monkey plays at the local server. Whatever would follow real time stands still, so that a seed
// always gives the same game.
class MonkeyTrial : public Soak {
 protected:
  static bool IsLoggedIn();

  // From the start screen on. When it throws, the last inputs are named; "--log" names all.
  virtual engine::Routine PlayGame() = 0;
  engine::Routine Play() final;

  engine::Routine PlayInput();
  // The server's clock of stamina starts anew, before it would give a point by itself. Enough for a battle is left.
  engine::Routine Refresh();
  // The hub's battle button must be reached, and start a battle.
  engine::Routine ProveUnlocked();
  // Fills the account's bag, and gives it won chapters and an endless run's archive. From the start screen.
  void Stock();

  Monkey monkey_{Seed(), Asked().Log};
  int inputs_ = 0;

  DESCRIBED(MonkeyTrial)
};
