/*
 * Describes the leaderboard messages and the state of the boss dungeon. A RankPage holds a list of
 * RankRecords plus the player's own, and each RankRecord wraps one of two kinds of entry. Requests
 * carry the same RankType to choose the board.
 */
#include "net/game/messages/battle/RankMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(InfinityRankRecord) {
  type.Inherits<QuilletSerializable>()
      .Message(12619)
      .Fields<&InfinityRankRecord::Rank, &InfinityRankRecord::Username, &InfinityRankRecord::Progress,
              &InfinityRankRecord::TimeSpendSec>();
}

DESCRIBE(NightmareBossRankRecord) {
  type.Inherits<QuilletSerializable>()
      .Message(12620)
      .Fields<&NightmareBossRankRecord::Rank, &NightmareBossRankRecord::Username, &NightmareBossRankRecord::Damage>();
}

// FillAbsent makes both nested records present, so RankType, not presence, must decide which one
// is read.
DESCRIBE(RankRecord) {
  type.Inherits<QuilletSerializable>()
      .Message(12613)
      .Fields<&RankRecord::RankType, &RankRecord::InfinityRankRecord, &RankRecord::NightmareBossRankRecord>();
}

DESCRIBE(RankPage) {
  type.Inherits<QuilletSerializable>().Message(12614).Fields<&RankPage::RankRecords, &RankPage::SelfRankRecord>();
}

DESCRIBE(GetRankPage) { type.Inherits<QuilletSerializable>().Message(12615).Fields<&GetRankPage::RankType>(); }

// One message serves both boards: Progress and TimeSpendSec match the fields of the endless entry,
// Damage that of the boss entry.
DESCRIBE(InsertRankRecord) {
  type.Inherits<QuilletSerializable>()
      .Message(12616)
      .Fields<&InsertRankRecord::RankType, &InsertRankRecord::Progress, &InsertRankRecord::TimeSpendSec,
              &InsertRankRecord::Damage>();
}

// Holds the current phase and damage beside the last ones, so the two pairs can be compared
// without another message.
DESCRIBE(BossFightInfo) {
  type.Inherits<QuilletSerializable>()
      .Message(12617)
      .Fields<&BossFightInfo::Period, &BossFightInfo::Difficulty, &BossFightInfo::Phase, &BossFightInfo::Damage,
              &BossFightInfo::LastPhase, &BossFightInfo::LastDamage>();
}

DESCRIBE(GetNightmareBossInfo) { type.Inherits<QuilletSerializable>().Message(12618); }

}  // namespace Internet::Data
