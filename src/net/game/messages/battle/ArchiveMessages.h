#pragma once
// Saved runs of the endless mode.
#include "net/game/messages/Fields.h"

namespace Internet::Data {

// One entry of a battle's stat map. Each key uses the field that its meaning needs.
struct MultiplexClientBattleStat : QuilletSerializable {
  int32_t Id = 0;
  int32_t Count = 0;
  Text CustomStr;
  float CustomFloat = 0;

  DESCRIBED(MultiplexClientBattleStat)
};

struct BattleArchive : QuilletSerializable {
  int32_t CourseId = 0;  // the chapter
  int32_t LevelIdx = 0;
  int32_t LevelId = 0;
  MapOf<int32_t, int32_t> BuffsOwned;  // buff id to number held
  int64_t WeaponId = 0;
  float IntraUpgradeWeaponBuffRate = 0;
  int32_t TimeSpendSec = 0;
  MapOf<std::string, Shared<MultiplexClientBattleStat>> ClientBattleStats;

  DESCRIBED(BattleArchive)
};

struct SetBattleArchive : QuilletSerializable {
  MapOf<std::string, Shared<MultiplexClientBattleStat>> ClientBattleStats;

  DESCRIBED(SetBattleArchive)
};

struct ClearBattleArchive : QuilletSerializable {
  int32_t CourseId = 0;

  DESCRIBED(ClearBattleArchive)
};

// Has no id, so it cannot be sent.
struct GetBattleArchive : QuilletSerializable {
  int32_t CourseId = 0;

  DESCRIBED(GetBattleArchive)
};

}  // namespace Internet::Data
