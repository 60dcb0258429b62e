/*
 * Describes the messages that report, pause and settle a run, and the server's notes on it.
 * BattleEnd carries the client's figures and BattleResult the outcome, with drops and records as
 * nested messages that may be absent. Group 126 is shared with the archive, chapter and rank
 * messages, which together use 12600 to 12625 without a gap, so a new id must be checked against
 * all four files.
 */
#include "net/game/messages/battle/BattleMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(BattleEnd) {
  type.Inherits<QuilletSerializable>()
      .Message(12603)
      .Fields<&BattleEnd::Succeed, &BattleEnd::NightmareBossStage, &BattleEnd::NightmareBossDamage,
              &BattleEnd::ClientBattleStats>();
}

// After FillAbsent the nested messages are present whether or not they were sent, so readers must
// go by the flags and not by presence.
DESCRIBE(BattleResult) {
  type.Inherits<QuilletSerializable>()
      .Message(12605)
      .Fields<&BattleResult::ChapterFinished, &BattleResult::Drops, &BattleResult::IsFirstComplete,
              &BattleResult::FirstCompleteDrops, &BattleResult::ChapterState, &BattleResult::PlayerLevel,
              &BattleResult::InfinityCurTimeSpendSec, &BattleResult::BossFightInfo, &BattleResult::PhaseUpdate,
              &BattleResult::InfinityUpdate>();
}

// This message and the next two have no fields; the id alone tells them apart.
DESCRIBE(BattleClear) { type.Inherits<QuilletSerializable>().Message(12623); }

DESCRIBE(StopBattle) { type.Inherits<QuilletSerializable>().Message(12624); }

DESCRIBE(ContinueBattle) { type.Inherits<QuilletSerializable>().Message(12625); }

// Shares group 128 with BattleArchive, which has 12801.
DESCRIBE(PlayerTempData) {
  type.Inherits<QuilletSerializable>()
      .Message(12800)
      .Fields<&PlayerTempData::CloudSave, &PlayerTempData::BuffsOwnedBackup, &PlayerTempData::CurLevelStartTime,
              &PlayerTempData::CurLevelTimeSpendSec, &PlayerTempData::LevelInfos, &PlayerTempData::CurrentLevelInfo,
              &PlayerTempData::CurrentChapterType, &PlayerTempData::ChapterEnterTime,
              &PlayerTempData::ActivityTimeEnterSnapShot, &PlayerTempData::ChapterEnterProgress,
              &PlayerTempData::BuffSelectCache, &PlayerTempData::PushBuffTrigger, &PlayerTempData::PushBuffNPCId,
              &PlayerTempData::IntraUpgradeWeaponBuffRateBackup, &PlayerTempData::IntraUpgradeWeaponBuffRate,
              &PlayerTempData::CurChapterTimeSpendSec, &PlayerTempData::InfinityLastTimeSpendSec,
              &PlayerTempData::InfinityLastProgress, &PlayerTempData::NightmareBossLastDamage,
              &PlayerTempData::ArmorTuningProp, &PlayerTempData::NightmareBossMaxDamage>();
}

}  // namespace Internet::Data
