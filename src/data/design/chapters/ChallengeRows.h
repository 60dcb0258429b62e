#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One challenge instance.
struct ChallengeData : DataModelBase {
  int InstanceID = 0;
  int InstanceType = 0;  // 1 coin, 2 weapon, 3 endless, 4 nightmare boss
  int InstanceEntranceID = 0;
  std::string InstanceName;
  std::string InstanceDescription;
  int LV = 0;
  int DailyCount = 0;
  int DailyFrequency = 0;
  int DailyFrequencyDiamonds = 0;
  int TimeCfgID = 0;  // a key of TimeTable
  std::string Icon;
  int Show = 0;

  DESCRIBED(ChallengeData)
};

// One entrance on the challenge screen.
struct ChallengeGroupData : DataModelBase {
  int InstanceEntranceID = 0;
  int InstanceType = 0;
  std::string InstanceName;
  int Show = 0;
  std::string Icon;
  std::string PropId;
  std::string Desc;

  DESCRIBED(ChallengeGroupData)
};

}  // namespace Vantrel::Data::Model
