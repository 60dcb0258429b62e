#pragma once
#include "../pilot/Pilot.h"
#include "RunWatch.h"
#include "Soak.h"

// A soak in which the pilot flies run after run, for a player who owns every weapon and may enter every chapter. Its
// scene has a BootTrial that calls OnHome.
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
  // From the start screen to the hub.
  engine::Routine Arrive();
  // From the hub back to the hub. A run that sticks is an error.
  engine::Routine Fly(Plan plan);
  // Refills what the last run has cost.
  engine::Routine Equip(Plan plan);

  std::vector<int> Chapters, Weapons;
  engine::Ref<Pilot> ThePilot;
  RunWatch Watch;

 private:
  engine::Routine Abandon();
  engine::Routine Enter(int chapter);

  bool isHome_ = false;
  float newAttack_ = 0, newHp_ = 0;

  DESCRIBED(Sorties)
};
