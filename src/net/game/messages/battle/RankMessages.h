#pragma once
// The leaderboards and the boss dungeon. A `Rank` counts from 0; above 99 is not ranked.
#include "net/game/messages/Fields.h"

namespace Internet::Data {

struct InfinityRankRecord : QuilletSerializable {
  int32_t Rank = 0;
  Text Username;
  int32_t Progress = 0;
  int32_t TimeSpendSec = 0;

  DESCRIBED(InfinityRankRecord)
};

struct NightmareBossRankRecord : QuilletSerializable {
  int32_t Rank = 0;
  Text Username;
  int32_t Damage = 0;

  DESCRIBED(NightmareBossRankRecord)
};

// Only the record that matches RankType is filled.
struct RankRecord : QuilletSerializable {
  RANK_TYPE RankType{};
  Shared<struct InfinityRankRecord> InfinityRankRecord;
  Shared<struct NightmareBossRankRecord> NightmareBossRankRecord;

  DESCRIBED(RankRecord)
};

struct RankPage : QuilletSerializable {
  ListOf<Shared<RankRecord>> RankRecords;
  Shared<RankRecord> SelfRankRecord;

  DESCRIBED(RankPage)
};

struct GetRankPage : QuilletSerializable {
  RANK_TYPE RankType{};

  DESCRIBED(GetRankPage)
};

struct InsertRankRecord : QuilletSerializable {
  RANK_TYPE RankType{};
  int32_t Progress = 0;
  int32_t TimeSpendSec = 0;
  int32_t Damage = 0;

  DESCRIBED(InsertRankRecord)
};

struct BossFightInfo : QuilletSerializable {
  int32_t Period = 0;  // the dungeon's cycle; with Difficulty it selects the next fight
  int32_t Difficulty = 0;
  int32_t Phase = 0;
  int32_t Damage = 0;
  int32_t LastPhase = 0;
  int32_t LastDamage = 0;

  DESCRIBED(BossFightInfo)
};

struct GetNightmareBossInfo : QuilletSerializable {
  DESCRIBED(GetNightmareBossInfo)
};

}  // namespace Internet::Data
