#pragma once
#include "net/game/messages/Messages.h"

namespace Server {

// A clock that was set back.
struct FormerClock {
  engine::DateTime DayBegun, WeekBegun;  // the ends, by this clock, of those that were begun last
  int SecondsBehind = 0;                 // of this clock, since the next one took its place

  DESCRIBED(FormerClock)
};

// All that the server keeps of one player. The clock that it inherits is the one that was set back last. The client is
// told only the record. A file with a field that is not here counts as a newer version's and is refused, so no field is
// ever taken out.
struct Account : FormerClock {
  Internet::Data::PlayerInfo Record;
  engine::Dictionary<std::string, std::string> Flags;  // what the client asked to have kept
  int64_t LastBagId = 0;
  engine::Shared<Internet::Data::ArmorTuningProp> Tuning;  // proposed and not yet confirmed
  int EndlessSeconds = 0;                                  // of this week's best run
  std::vector<FormerClock> EarlierClocks;                  // that were set back before it

  // The run, which outlasts the program.
  bool IsRunning = false;
  bool HasFought = false;  // a room beyond room 0 was entered
  engine::DateTime RunStart;
  int RunSeconds = 0;                                   // played up to the latest cleared room
  engine::Shared<Internet::Data::LevelInfo> Room;       // entered and not yet won
  engine::Shared<Internet::Data::ItemAddInfo> Earned;   // by the cleared rooms; paid when the run ends
  engine::Shared<Internet::Data::BattleResult> Result;  // of the latest run, for a report that is repeated

  DESCRIBED(Account)
};

}  // namespace Server
