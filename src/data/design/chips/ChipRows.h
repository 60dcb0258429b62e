#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One bio-chip.
struct ChipData : DataModelBase {
  int Id = 0;
  std::string Name;
  std::string Icon;
  std::string Quality;  // a colour word
  int Type = 0;
  int StarLV = 0;
  std::string MainProps;
  std::string Description;
  std::string EffectDivision;
  int BiochipsLVCeiling = 0;

  DESCRIBED(ChipData)
};

// One star step of a chip.
struct ChipStarData : DataModelBase {
  int Id = 0;
  int LV = 0;  // the player level required
  std::string BiochipsQuality;
  int BiochipsStar = 0;
  int BiochipsID = 0;
  std::string Name;
  std::string MainProps1;
  float Mainpropslift1 = 0;
  std::string MainProps2;
  float Mainpropslift2 = 0;
  std::string MainProps3;
  float Mainpropslift3 = 0;
  std::string Description;  // "{0}" and "{0,format}" stand for the parameters
  std::string MiniDescription;
  std::string EffectParam;  // "number|..."
  int ChipEffectID = 0;
  std::string Expend;  // "item:count|...", to reach this step

  DESCRIBED(ChipStarData)
};

// One chip slot.
struct ChipSlotData : DataModelBase {
  int Id = 0;
  int BioChipSlotType = 0;  // a ChipSlotType
  int Vacancy = 0;
  std::string UnlockItemm;
  int AccountLV = 0;

  DESCRIBED(ChipSlotData)
};

// A chip slot as the fusion screens name its columns.
struct ChipFusionData : DataModelBase {
  int ID = 0;
  int BioChipSlotType = 0;
  int Vacancy = 0;
  std::string UnlockItem;
  int AccountLV = 0;

  DESCRIBED(ChipFusionData)
};

// A mastery chip, with a description for each of its levels.
struct MasteryData : DataModelBase {
  int Id = 0;
  std::string Name;
  int Type = 0;  // a MasteryType
  int Quality = 0;
  int Level = 0;
  std::string IconName;
  std::string Description1;
  std::string Description2;
  std::string Description3;
  std::string Description4;
  std::string Description5;

  DESCRIBED(MasteryData)
};

}  // namespace Vantrel::Data::Model
