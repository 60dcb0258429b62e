#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One armor piece.
struct ArmorData : DataModelBase {
  int Id = 0;
  int Rank = 0;
  std::string Quality;  // a colour word
  std::string Part;     // a part word
  int SlotNum = 0;
  int LevelReq = 0;
  std::string Name;      // also its key in ResourceTable
  std::string MainStat;  // a name of PropTypeTable; empty for none
  float MainStatValue = 0;
  float MainStatLevelUpValue = 0;
  std::string SubStat;
  float SubStatValue = 0;
  int SuitID = 0;
  std::string SubProps2;
  float SubPropsBasics2 = 0;
  std::string SubProps3;
  float SubPropsBasics3 = 0;
  int IsInitEquipped = 0;  // 1: worn from the start

  DESCRIBED(ArmorData)
};

// One grade of armor.
struct ArmorGrade : DataModelBase {
  int Grade = 0;
  int SlotNum = 0;
  int ReqLevel = 0;
  std::string Quality;

  DESCRIBED(ArmorGrade)
};

// One quality of armor.
struct ArmorQuality : DataModelBase {
  int Id = 0;
  std::string Quality;  // a colour word
  int SubPropNum = 0;
  int QualityLvCap = 0;

  DESCRIBED(ArmorQuality)
};

// The main properties for one grade, quality, quality level and part.
struct ArmorMainPropertyData : DataModelBase {
  int Id = 0;
  int Grade = 0;
  std::string Quality;  // a colour word
  int QualityLevel = 0;
  std::string EquipPart;   // a part word
  std::string MainProps1;  // a name of PropTypeTable; empty for none
  float MainPropsBasics1 = 0;
  float MainPropsLift1 = 0;  // for each slot level above 1
  float MainBreak = 0;
  std::string MainProps2;
  float MainPropsBasics2 = 0;
  float MainPropsLift2 = 0;
  float MainBreak2 = 0;
  std::string MainProps3;
  float MainPropsBasics3 = 0;
  float MainPropsLift3 = 0;
  float MainBreak3 = 0;
  int IsEquip = 0;

  DESCRIBED(ArmorMainPropertyData)
};

// The sub properties for one grade, quality, quality level and part.
struct ArmorSubPropData : DataModelBase {
  int Id = 0;        // the next quality level has the next id
  std::string Part;  // a part word
  int Grade = 0;
  std::string Quality;  // a colour word
  int QualityLevel = 0;
  std::string PropText;  // "property:value|..."

  DESCRIBED(ArmorSubPropData)
};

// The cost of reforming to this quality level.
struct ArmorReformExpendData : DataModelBase {
  int Id = 0;  // the next quality level has the next id
  int Grade = 0;
  std::string Quality;
  int QualityLevel = 0;
  std::string Expend;  // "item:count"

  DESCRIBED(ArmorReformExpendData)
};

// The cost of one tuning.
struct ArmorTuningExpendData : DataModelBase {
  int Id = 0;
  int Grade = 0;
  std::string Quality;
  int QualityLevel = 0;
  std::string Expend;  // "item:count"

  DESCRIBED(ArmorTuningExpendData)
};

// What decomposing one piece yields.
struct ArmorDecomposeData : DataModelBase {
  int Id = 0;
  int Grade = 0;
  std::string Quality;
  std::string DecomposeItemText;  // "item:count"

  DESCRIBED(ArmorDecomposeData)
};

}  // namespace Vantrel::Data::Model
