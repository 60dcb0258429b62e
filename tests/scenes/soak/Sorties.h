#pragma once
#include "../pilot/Pilot.h"
#include "RunWatch.h"
#include "Soak.h"

namespace Server {
struct Turn;
}

// A soak in which the pilot flies run after run. Its scene has a BootTrial that calls OnHome.
class Sorties : public Soak {
 public:
  enum class Pace { Smooth, Slow, Uneven };

  struct Plan {
    int Chapter = 0, Weapon = 0;
    Pace Frames = Pace::Smooth;
    float Attack = 1, Hp = 1;  // times a new player's
    PilotStyle Style = PilotStyle::Fighting;
    int GivesUpInRoom = 0;
    bool Resumes = false;  // the saved endless run, if there is one

    std::string ToString() const;
  };

  void OnHome() { isHome_ = true; }

 protected:
  // From the start screen to the hub, past its guide.
  engine::Routine Arrive();
  // Every weapon, and the level for every chapter. Fly and Equip need it.
  engine::Routine OwnEverything();
  // From the hub back to the hub. A run that sticks is an error.
  engine::Routine Fly(Plan plan);
  // Refills what the last run has cost.
  engine::Routine Equip(Plan plan);

  // Changes the player's record at the server, and waits until the game knows it.
  static engine::Routine Edit(std::function<void(const Server::Turn&)> change);
  // From the hub into that chapter, of whatever mode.
  static engine::Routine Enter(int chapter);

  std::vector<int> Chapters, Weapons;  // all
  engine::Ref<Pilot> ThePilot;
  RunWatch Watch;

 private:
  engine::Routine Abandon();

  bool isHome_ = false;
  float newAttack_ = 0, newHp_ = 0;

  DESCRIBED(Sorties)
};
