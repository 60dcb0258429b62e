#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One buff of a run.
struct BuffBaseData : DataModelBase {
  int Id = 0;
  std::string Name;
  std::string Icon;
  int Type = 0;
  int Rarity = 0;
  std::string Description;  // with placeholders; see BuffBaseTable
  std::string Description2;
  int Repeat = 0;  // not 0: it stacks
  std::string Require;
  std::string Anti;
  std::string Group;
  float SelectedGWeightAddPercent = 0;
  float BaseWeight = 0;
  float SelectedWeightAddPercent = 0;
  std::string Param;  // "number|..."
  std::string DamageTag;
  std::string PrePoseBuffId;
  std::string PostPoseBuffId;

  DESCRIBED(BuffBaseData)
};

// The older form of a buff.
struct Abilities : DataModelBase {
  int Id = 0;
  std::string Name;
  std::string Description;
  std::string Icon;
  int Repeat = 0;
  int ChangeWeight = 0;
  int BaseWeight = 0;

  DESCRIBED(Abilities)
};

// The experience that completes one in-battle level.
struct InsideGrowExp : DataModelBase {
  int Lv = 0;
  int Exp = 0;

  DESCRIBED(InsideGrowExp)
};

}  // namespace Vantrel::Data::Model
