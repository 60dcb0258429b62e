#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One chapter of the campaign.
struct ChapterData : DataModelBase {
  int Id = 0;
  std::string ChapterPrefabName;
  std::string ChapterIcon;
  std::string ChapterNum;  // the number stands between the first and the last character
  std::string Name;
  int Difficulty = 0;
  int ChapterType = 0;  // 0 guide, 1 main, 2 challenge
  int StaminaCost = 0;
  int RewardGroup = 0;
  std::string UnlockChapterId;  // "chapter|..." to complete first
  int LevelLength = 0;          // the index of the last level
  std::string RewardIcon;       // "item|..."
  std::string FirstRewardIcon;
  std::string HangEarnings;

  DESCRIBED(ChapterData)
};

// A room layout with its waves.
struct LevelData : DataModelBase {
  int Id = 0;
  std::string MapPrefabName;
  std::string WaveTime;       // "seconds|..."
  std::string WaveMonsterID;  // "monster;monster|...", a wave between bars
  std::string WavePos;        // "x,y;x,y|..."

  DESCRIBED(LevelData)
};

// One position in a chapter.
struct LevelOrderData : DataModelBase {
  int Id = 0;
  int ChapterId = 0;
  int Idx = 0;                     // from 0
  std::string LevelType;           // "起始关", "小怪关", "事件关", "回血事件关" or "BOSS关"
  std::string RandomLevelIDGroup;  // "level:weight|...", of which one is drawn; a weight that is left out is 1
  int HpPercent = 0;
  int AtkPercent = 0;
  int InsideExp = 0;
  int UserExp = 0;
  int Gold = 0;
  std::string levelAchievementRewardGroup;  // "kind:id:count|..."
  int DoorType = 0;

  DESCRIBED(LevelOrderData)
};

// One kind of monster.
struct MonsterData : DataModelBase {
  int Id = 0;
  std::string Name;
  int Type = 0;
  std::string MonsterPrefabName;
  std::string MonsterUI;
  float Hp = 0;
  float Atk = 0;
  float MoveSpeed = 0;
  int HitRecoverDef = 0;
  float HitRecoverDuration = 0;
  float Weight = 0;
  std::string MonsterBgUi;
  std::string PreCachePack;

  DESCRIBED(MonsterData)
};

}  // namespace Vantrel::Data::Model
