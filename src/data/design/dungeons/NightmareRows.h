#pragma once
#include "data/design/chapters/ChapterRows.h"

namespace Vantrel::Data::Model {

// The chapter of one difficulty and cycle.
struct NightmareBossDifficultData : DataModelBase {
  int ChapterID = 0;
  int Difficult = 0;
  int CycleIndex = 0;
  int ReqLevel = 0;
  int InstanceID = 0;
  int ChapterType = 0;
  std::string Unlock;
  int ChapterLength = 0;
  int LevelID = 0;
  int HpPercent = 0;
  int AtkPercent = 0;

  DESCRIBED(NightmareBossDifficultData)
};

// One phase of the fight at one difficulty.
struct NightmareBossBattlePhaseData : DataModelBase {
  int ID = 0;
  int Difficult = 0;
  int Phase = 0;
  int BossHpPercent = 0;
  int BossAtkPercent = 0;
  int MercenaryHpPercent = 0;
  int MercenaryAtkPercent = 0;
  std::string LootGroup;
  std::string LootIcon;

  DESCRIBED(NightmareBossBattlePhaseData)
};

// A level in which mercenaries keep coming.
struct NightmareLevelData : LevelData {
  std::string MonsterWeightPool;  // "monster:weight|..."
  std::string MonsterCreatPos;    // "x,y;..."
  float SpawnInterval = 0;        // seconds
  int MonsterMaxNum = 0;
  int SpawnNum = 0;

  DESCRIBED(NightmareLevelData)
};

// A chapter's level and what its monsters drop.
struct NightmareBossLevelOrderData : DataModelBase {
  int LevelID = 0;
  int ChapterId = 0;
  int DogfaceDropMana = 0;
  int BossDropMana = 0;
  int CallDropMana = 0;

  DESCRIBED(NightmareBossLevelOrderData)
};

// The reward of a rank.
struct NightmareBossRankRewardData : DataModelBase {
  int ID = 0;
  int Rank = 0;
  std::string Bonus;
  std::string Range;

  DESCRIBED(NightmareBossRankRewardData)
};

// In-battle experience given before the fight.
struct NightmareBossBattleBeforeExpData : DataModelBase {
  int ID = 0;
  int InsideExp = 0;

  DESCRIBED(NightmareBossBattleBeforeExpData)
};

}  // namespace Vantrel::Data::Model
