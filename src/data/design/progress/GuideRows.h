#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One guide; the scripts run it.
struct GuideTotalData : DataModelBase {
  int GuideId = 0;
  std::string UIType;
  std::string AutoStart;
  int Priority = 0;
  int FirstStepId = 0;
  std::string Condition;

  DESCRIBED(GuideTotalData)
};

// One step of a guide.
struct GuideStepData : DataModelBase {
  int Id = 0;
  int GuideId = 0;
  int GuideStepId = 0;
  int NextId = 0;
  int PauseGame = 0;
  std::string PassGuideId;
  int GuideStepType = 0;
  std::string TipsText;
  std::string Param;
  int ClickType = 0;
  std::string ClickObj;
  int MaskType = 0;
  std::string MaskParam;
  std::string EmptyContinue;
  std::string Spine;
  std::string DelayTime;

  DESCRIBED(GuideStepData)
};

}  // namespace Vantrel::Data::Model
