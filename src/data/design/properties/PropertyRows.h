#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One property of the player.
struct PropTypeData : DataModelBase {
  int EnumID = 0;    // a PropNameType
  std::string Name;  // with "%" for a percent property; without it, its value twin
  int LocalizationID = 0;
  int IsShowInBoard = 0;
  std::string EnglishName;
  int SortID = 0;
  int RelationID = 0;  // the property that scales this one in the combat effectiveness; 0 for none
  int IsCaluCE = 0;    // 2: it counts in the combat effectiveness
  float CEFactor = 0;
  float Upperlimit = 0;  // 0 for none

  DESCRIBED(PropTypeData)
};

// The player's base values at one level.
struct InitPropData : DataModelBase {
  int Level = 0;
  int Exp = 0;
  float MaxHp = 0;
  float Attack = 0;
  float BulletDamageDown = 0;
  float ColliderDamageDown = 0;
  float CritRate = 0;
  float CritDamage = 0;
  float MoveSpeed = 0;
  float MissRate = 0;
  int AccumulativeStamina = 0;
  int StaminaAmount = 0;
  std::string DecompositionLimits;

  DESCRIBED(InitPropData)
};

// A technology and the property that it raises.
struct RoleTechnologyData : DataModelBase {
  int ID = 0;
  int ChapterID = 0;
  int GiftID = 0;
  std::string GiftName;
  std::string GiftQuality;
  std::string MainProps;      // a name of PropTypeTable; empty for none
  float MainpropsBasics = 0;  // at level 1
  float Mainpropslift = 0;    // for each further level
  int GiftLV = 0;
  int LV = 0;
  std::string Expend;

  DESCRIBED(RoleTechnologyData)
};

// The cost of one level of a technology.
struct RoleTechnologyCosumeData : DataModelBase {
  int ID = 0;
  int GiftID = 0;
  int GiftLV = 0;
  std::string Expend;
  int limitLV = 0;

  DESCRIBED(RoleTechnologyCosumeData)
};

// A charging level; each value is the whole bonus, not a step.
struct RoleChargingData : DataModelBase {
  int Id = 0;
  int Stage = 0;
  int PlayerLv = 0;
  int ChargingLV = 0;
  std::string Expend;
  int ExpConsume = 0;
  std::string ChargingBreach;
  std::string MainProps1;  // a name of PropTypeTable; empty for none
  float Mainpropslift1 = 0;
  std::string MainProps2;
  float Mainpropslift2 = 0;
  std::string MainProps3;
  float Mainpropslift3 = 0;
  std::string NEWProps;

  DESCRIBED(RoleChargingData)
};

}  // namespace Vantrel::Data::Model
