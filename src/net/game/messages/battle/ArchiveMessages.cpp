/*
 * Describes the saved runs and the battle statistics they carry, so that generic code can walk
 * their fields. A field missing from a list here is not seen by FillAbsent or DropEmpty.
 */
#include "net/game/messages/battle/ArchiveMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(MultiplexClientBattleStat) {
  type.Inherits<QuilletSerializable>()
      .Message(12622)
      .Fields<&MultiplexClientBattleStat::Id, &MultiplexClientBattleStat::Count, &MultiplexClientBattleStat::CustomStr,
              &MultiplexClientBattleStat::CustomFloat>();
}

// Its id is in group 128 (128 * 100 + 1), while the other ids here are in group 126.
DESCRIBE(BattleArchive) {
  type.Inherits<QuilletSerializable>()
      .Message(12801)
      .Fields<&BattleArchive::CourseId, &BattleArchive::LevelIdx, &BattleArchive::LevelId, &BattleArchive::BuffsOwned,
              &BattleArchive::WeaponId, &BattleArchive::IntraUpgradeWeaponBuffRate, &BattleArchive::TimeSpendSec,
              &BattleArchive::ClientBattleStats>();
}

// Sends the statistics alone, without a chapter id. DropEmpty keeps a key whose statistic is all
// zero.
DESCRIBE(SetBattleArchive) {
  type.Inherits<QuilletSerializable>().Message(12611).Fields<&SetBattleArchive::ClientBattleStats>();
}

DESCRIBE(ClearBattleArchive) {
  type.Inherits<QuilletSerializable>().Message(12612).Fields<&ClearBattleArchive::CourseId>();
}

DESCRIBE(GetBattleArchive) { type.Inherits<QuilletSerializable>().Fields<&GetBattleArchive::CourseId>(); }

}  // namespace Internet::Data
