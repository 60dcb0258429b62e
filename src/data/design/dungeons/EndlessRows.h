#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One level of an instance, played as a chapter.
struct DungeonData : DataModelBase {
  int DifficultyID = 0;
  int InstanceID = 0;
  int ChapterType = 0;
  int LevelNum = 0;
  std::string Unlock;
  int Length = 0;  // the index of the last level
  int RewardGroup = 0;
  std::string RewardIcon;  // "item|..."

  DESCRIBED(DungeonData)
};

// The reward of the ranks down to `Rank`.
struct EndlessRankData : DataModelBase {
  int Id = 0;
  int Rank = 0;
  std::string Bonus;  // "kind:id:count|..."

  DESCRIBED(EndlessRankData)
};

// Where a strong player may start.
struct EndlessSkipLevelData : DataModelBase {
  int Id = 0;
  int Standard = 0;  // the combat effectiveness to exceed
  int LevelIdx = 0;

  DESCRIBED(EndlessSkipLevelData)
};

}  // namespace Vantrel::Data::Model
