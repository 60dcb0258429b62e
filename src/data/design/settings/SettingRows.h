#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One setting.
struct GameConfigData : DataModelBase {
  int Id = 0;
  std::string Scope;
  std::string Name;
  std::string Value;

  DESCRIBED(GameConfigData)
};

// When a timed feature is open or renewed.
struct TimeConfigData : DataModelBase {
  int ID = 0;
  std::string Type;
  std::string TimeParseType;  // the name or number of a TimeAnalysisType
  std::string TimeValue;
  int RewardTime = 0;
  int MaintainTime = 0;

  DESCRIBED(TimeConfigData)
};

// Parts of random player names; either may be empty.
struct RandNameData : DataModelBase {
  int Id = 0;
  std::string PredecessorName;
  std::string SuccessorName;

  DESCRIBED(RandNameData)
};

// The texts of a help window.
struct LocalizationData : DataModelBase {
  int Id = 0;
  std::string Field;
  std::string Description;
  std::string Content;
  std::string MainHeading;
  std::string Subtitle;

  DESCRIBED(LocalizationData)
};

// The older form of a character.
struct Character : DataModelBase {
  int Id = 0;
  std::string Name;
  int Atk = 0;
  int Def = 0;
  int Speed = 0;
  int Rarity = 0;

  DESCRIBED(Character)
};

}  // namespace Vantrel::Data::Model
