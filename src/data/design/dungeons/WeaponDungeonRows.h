#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// A dungeon that gives weapon fragments.
struct WeaponFragmentDungeonData : DataModelBase {
  int ID = 0;
  std::string TimeID;
  int InstanceID = 0;
  int WeaponID = 0;

  DESCRIBED(WeaponFragmentDungeonData)
};

// One difficulty of a weapon dungeon, played as a chapter.
struct WeaponDungeonData : DataModelBase {
  int DifficultyID = 0;
  int InstanceID = 0;
  int ChapterType = 0;
  int LevelNum = 0;    // from 1
  std::string Unlock;  // "chapter|..."
  int Length = 0;      // the index of the last level
  int RewardGroup = 0;
  std::string RewardIcon;  // "item|..."
  std::string Suggest;
  int LvLimit = 0;

  DESCRIBED(WeaponDungeonData)
};

}  // namespace Vantrel::Data::Model
