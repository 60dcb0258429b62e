#pragma once
// What a battle is fought in and against, as ChapterSystem builds it from the design tables.
#include <string>
#include <vector>

#include "battle/core/BattleEnums.h"
#include "engine/base/Nullable.h"
#include "engine/base/math/Vector.h"
#include "framework/game/resources/Resources.h"
#include "game/progress/chapters/ChapterEnums.h"

struct ChallengeDetailResData;

// What one room of a run is.
struct LevelOrderResData {
  int idx = 0;
  ::LevelType levelType{};
  engine::Shared<std::vector<int>> randomLevelId;  // the levels to draw from; none when the row was faulty
  int monsterHpPercent = 0;
  int monsterAtkPercent = 0;
  int insideExp = 0;
  int userExp = 0;  // not taken from the table: the server pays it
  int gold = 0;
  int DoorType = 0;
  std::string LevelType;  // the table's text, which also tells a healing event from others

  DESCRIBED(LevelOrderResData)
};

inline constexpr int NormalDifficulty = 1, HardDifficulty = 2;

// A chapter of any kind.
struct ChapterResData {
  int id = 0;  // 0 in weapon-puzzle and nightmare chapters
  ChapterType chapterType = ChapterType::Main;
  std::string chapterNum;  // "第1章"; in a challenge, its instance id
  std::string chapterName;
  int difficulty = 0;                                             // of main chapters
  engine::Shared<std::vector<LevelOrderResData>> levelOrderData;  // rooms 0 to levelLength; one in a nightmare
  int staminaCost = 0;
  std::vector<int> unlockChapterId;  // to complete first
  int levelLength = 0;
  int currentCompleteLevel = 0;
  std::string modelName;
  std::vector<engine::Ref<engine::Sprite>> dropIcons;
  engine::Shared<ChallengeDetailResData> challengeDetailResData;  // none in main chapters
  int lvLimit = 0;
  bool lockState = false;  // IsLock at the last refresh
  bool isUnseen = false;   // at the last refresh it was open, without progress, and had never been current

  // Whether a prerequisite is not complete.
  bool IsLock() const;
  // Of the challenge that it belongs to, or else its own.
  std::string ShownName() const;

  DESCRIBED(ChapterResData)
};

// A room's map and its waves.
struct LevelResData {
  engine::Ref<engine::SceneObject> mapPrefab;  // only while it is cached
  std::string mapPrefabName;
  ResourceType mapResType{};
  // These three go by wave.
  std::vector<int> monsterCreatTime;
  std::vector<std::vector<int>> monsterCreatId;
  std::vector<std::vector<engine::Vector2>> monsterCreatPos;
  ChapterType chapterType{};

  DESCRIBED(LevelResData)
};

struct MonsterResData {
  engine::Ref<engine::SceneObject> aiPrefab;
  MonsterType type{};
  float hp = 0;
  float atk = 0;
  float moveSpeed = 0;
  int hitRecover = 0;
  float hitRecoverTime = 0;
  float weight = 0;
  std::string PreCacheRes;

  DESCRIBED(MonsterResData)
};
