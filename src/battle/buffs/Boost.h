#pragma once
#include "framework/core/Holdings.h"

// Changes that come and go together, one run at a time. A run does not end with the object that began it: it lasts
// until End, until a timer, or until the battle is cleared. Copies mean the same runs.
//
//   Boosts::MoveSpeed(haste_.Begin(), 0.5f);
//   haste_.EndAfter(2);
class Boost {
 public:
  Boost();

  // Ends the run that is on, and gives what keeps the changes of the next.
  Holdings& Begin();
  // What keeps the changes of this run.
  Holdings& Held();
  bool IsOn() const;
  void End();
  // The timer ends whichever run is on by then.
  void EndAfter(float seconds);
  // The same, in place of the last timer.
  void EndOnlyAfter(float seconds);
  // Leaves this run in force for the rest of the battle.
  void Abandon();

 private:
  struct State;
  std::shared_ptr<State> state_;
};
