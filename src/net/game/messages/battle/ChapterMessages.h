#pragma once
// Entering chapters and their levels (rooms), and their rewards. An instance is a challenge.
#include "net/game/messages/battle/ArchiveMessages.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "net/game/messages/player/CommonMessages.h"

namespace Internet::Data {

struct ChapterState : QuilletSerializable {
  MapOf<int32_t, int32_t> CurrentMaxMainChapterId;  // by difficulty: the furthest reached
  MapOf<int32_t, int32_t> CurrentMainChapterId;     // by difficulty: what the map shows
  int32_t CurrentMainChapterDifficulty = 0;         // 1 normal, 2 hard
  int32_t CurrentChapterId = 0;                     // of the current or last run
  int32_t CurrentLevelId = 0;
  int32_t CurrentLevelIdx = 0;  // 0 at the run's first level
  ListOf<int32_t> UnlockChapterIds;
  ListOf<int32_t> CompleteChapterIds;
  MapOf<int32_t, int32_t> ChapterProgress;  // chapter id to levels completed
  MapOf<int32_t, int32_t> InstanceCount;    // instance id to runs used
  MapOf<int32_t, int32_t> InstancePurchaseCount;
  MapOf<int32_t, Shared<KeyIntValBool>> ChapterRewardLevelNode;  // by chapter id and level index: reward received
  MapOf<int32_t, Shared<BattleArchive>> BattleArchives;          // by chapter id
  MapOf<std::string, Shared<MultiplexClientBattleStat>> CurrentClientBattleStats;
  MapOf<int32_t, int32_t> BuffsOwned;  // buff id to number held in the current run
  Shared<Weapon> SpecifiedWeapon;

  DESCRIBED(ChapterState)
};

struct GetChapterState : QuilletSerializable {
  DESCRIBED(GetChapterState)
};

struct LevelInfo : QuilletSerializable {
  int32_t LevelId = 0;            // a row of the level table
  int32_t LevelIdx = 0;           // the room's number in the run
  Shared<ItemAddInfo> LevelDrop;  // given when the room is cleared
  ListOf<Shared<ItemAddInfo>> SummonMonsterDrops;
  ListOf<Shared<ItemAddInfo>> MonsterDrops;
  int32_t InsideExp = 0;            // in-battle experience
  MapOf<int32_t, NPC_TYPE> NpcMap;  // by NPC id

  DESCRIBED(LevelInfo)
};

struct EnterChapter : QuilletSerializable {
  int32_t ChapterId = 0;
  bool ContinueProgress = false;  // resume the interrupted run
  bool ReadArchive = false;       // start the endless run from its archive
  bool OverLevel = false;         // skip levels of the endless run, judged by Score
  int32_t Score = 0;              // the player's combat power

  DESCRIBED(EnterChapter)
};

// The answer to EnterChapter.
struct ChapterInfo : QuilletSerializable {
  ListOf<Shared<LevelInfo>> OverLevels;  // the levels that were skipped
  Shared<struct ChapterState> ChapterState;

  DESCRIBED(ChapterInfo)
};

struct EnterLevel : QuilletSerializable {
  int32_t LevelIdx = 0;  // 0 asks for the run's next level

  DESCRIBED(EnterLevel)
};

struct GetChapterLevelReward : QuilletSerializable {
  int32_t ChapterId = 0;
  int32_t LevelIdx = 0;
  bool Greedy = false;  // claim all that can be claimed
  COURSE_TYPE CourseType{};
  INSTANCE_TYPE InstanceType{};
  int32_t Difficulty = 0;

  DESCRIBED(GetChapterLevelReward)
};

struct GetChapterLevelRewardResp : QuilletSerializable {
  Shared<struct ChapterState> ChapterState;
  Shared<ItemAddInfo> Reward;

  DESCRIBED(GetChapterLevelRewardResp)
};

struct InstancePurchase : QuilletSerializable {
  int32_t InstanceId = 0;

  DESCRIBED(InstancePurchase)
};

struct GetWeaponForInstance : QuilletSerializable {
  int32_t InstanceId = 0;

  DESCRIBED(GetWeaponForInstance)
};

}  // namespace Internet::Data
