#pragma once
// How a run goes on and ends.
#include "net/game/messages/battle/ArchiveMessages.h"
#include "net/game/messages/battle/ChapterMessages.h"
#include "net/game/messages/battle/RankMessages.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/player/PlayerMessages.h"

namespace Internet::Data {

// The final report, and the progress report after each cleared room but the last.
struct BattleEnd : QuilletSerializable {
  bool Succeed = false;            // true in a progress report
  int32_t NightmareBossStage = 0;  // the boss phase reached; 21 at the turn cap
  int32_t NightmareBossDamage = 0;
  MapOf<std::string, Shared<MultiplexClientBattleStat>> ClientBattleStats;

  DESCRIBED(BattleEnd)
};

struct BattleResult : QuilletSerializable {
  bool ChapterFinished = false;  // only then do Drops, PlayerLevel, the time and PhaseUpdate count
  Shared<ItemAddInfo> Drops;
  bool IsFirstComplete = false;
  Shared<ItemAddInfo> FirstCompleteDrops;
  Shared<struct ChapterState> ChapterState;
  int32_t PlayerLevel = 0;
  int32_t InfinityCurTimeSpendSec = 0;
  Shared<struct BossFightInfo> BossFightInfo;
  bool PhaseUpdate = false;     // the boss dungeon's record improved
  bool InfinityUpdate = false;  // the endless mode's record improved

  DESCRIBED(BattleResult)
};

// Gives up an interrupted run.
struct BattleClear : QuilletSerializable {
  DESCRIBED(BattleClear)
};

struct StopBattle : QuilletSerializable {
  DESCRIBED(StopBattle)
};

struct ContinueBattle : QuilletSerializable {
  DESCRIBED(ContinueBattle)
};

// The server's own notes on a run. The client neither sends nor reads it.
struct PlayerTempData : QuilletSerializable {
  MapOf<std::string, Text> CloudSave;
  MapOf<int32_t, int32_t> BuffsOwnedBackup;
  DateTime CurLevelStartTime;
  int32_t CurLevelTimeSpendSec = 0;
  MapOf<int32_t, Shared<LevelInfo>> LevelInfos;
  Shared<LevelInfo> CurrentLevelInfo;
  CHAPTER_TYPE CurrentChapterType{};
  DateTime ChapterEnterTime;
  MapOf<int32_t, Shared<ActivityTime>> ActivityTimeEnterSnapShot;
  int32_t ChapterEnterProgress = 0;
  MapOf<int32_t, int32_t> BuffSelectCache;
  TRIGGER PushBuffTrigger{};
  int32_t PushBuffNPCId = 0;
  float IntraUpgradeWeaponBuffRateBackup = 0;
  float IntraUpgradeWeaponBuffRate = 0;
  int32_t CurChapterTimeSpendSec = 0;
  int32_t InfinityLastTimeSpendSec = 0;
  int32_t InfinityLastProgress = 0;
  int32_t NightmareBossLastDamage = 0;
  Shared<struct ArmorTuningProp> ArmorTuningProp;
  int32_t NightmareBossMaxDamage = 0;

  DESCRIBED(PlayerTempData)
};

}  // namespace Internet::Data
