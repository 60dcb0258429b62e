#pragma once
#include <map>
#include <optional>

#include "Film.h"
#include "engine/input/KeyCode.h"
#include "engine/scene/Component.h"

class Actor;

// Newcomer dashes only once it is hurt, and never uses the skill. Careless does neither. Walking never stands, and so
// never shoots.
DESCRIBED_ENUM(PilotStyle, Fighting, Newcomer, Careless, Walking);

// Plays a battle as a person does: it reads the game, and acts only through the keys and the pointer. It stays across
// scenes. When nothing has happened for half a minute, it logs an error and ends.
class Pilot : public engine::Component {
 public:
  struct RoomCost {
    float Seconds = 0;  // of game time
    float HpShare = 0;  // what was lost there, also when it was regained
    std::vector<int> Buffs;
  };

  struct Outcome {
    int Chapter = 0, Room = 0, Offers = 0;
    bool HasWon = false, IsBackHome = false;
    float Seconds = 0;  // of the battle, with its loads and panels
    float HpShare = 0;  // what was left
    std::map<int, RoomCost> Rooms;

    std::string ToString() const;
    // "1: 20 s -5 %, 2: ..."
    std::string RoomsToString() const;
  };

  PilotStyle Style = PilotStyle::Fighting;
  int GivesUpInRoom = 0;          // as that room begins, whatever the style is
  bool Quits = false;             // it tells how each room went, and ends the program
  bool TriesNewBuffs = false;     // of an offer it takes the one it has had least, and not the first
  std::map<int, int> TimesTaken;  // by the buff's id

  // Presses the hub's battle button, after whatever its guide asks for, and goes on with Fly.
  void StartFromHub();
  // The battle that is running or about to load, its result, and back to the hub.
  void Fly();
  bool IsFlying() const { return flight_.IsRunning(); }
  const Outcome& Last() const { return outcome_; }

 protected:
  void OnWake() override { Owner().KeepAcrossScenes(); }

 private:
  engine::Routine Play(bool fromHub);
  engine::Routine KeepPictures();
  engine::Routine KeepPicture();
  engine::Routine LeaveHub();
  engine::Routine PlayBattle();
  void CountCosts();
  void TellOfRoom() const;
  engine::Routine Act();
  engine::Routine TakeOffer();
  engine::Routine Fight(engine::Ref<Actor> enemy);
  engine::Routine Flick(engine::Vector3 direction);
  engine::Routine Charge();
  engine::Routine CloseIn(engine::Ref<Actor> enemy);
  engine::Routine GiveUp();
  engine::Routine ReturnHome();
  void WalkTo(engine::Vector3 goal);
  // Zero lets go of the keys.
  void Steer(engine::Vector3 direction);
  // Throws when `state` has been the same for too long.
  void ExpectProgress(const std::string& state);

  engine::RoutineHandle flight_;
  std::optional<Film> film_;
  Outcome outcome_;
  std::vector<engine::KeyCode> held_;
  std::string state_;
  float stateSince_ = 0;
  float ownHp_ = 0, enemiesHp_ = 0, lastHitAt_ = 0;
  float countedHp_ = 0, countedAt_ = 0;  // at the last frame
  int futileSpells_ = 0;                 // since the enemies last lost HP

  DESCRIBED(Pilot)
};
