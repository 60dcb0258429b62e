#include "data/design/progress/GuideRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(GuideTotalData) {
  type.Inherits<DataModelBase>()
      .Key<&GuideTotalData::GuideId>("GuideID")
      .Columns<&GuideTotalData::UIType, &GuideTotalData::AutoStart, &GuideTotalData::Priority>()
      .Column<&GuideTotalData::FirstStepId>("FirstStepID")
      .Columns<&GuideTotalData::Condition>();
}

DESCRIBE(GuideStepData) {
  type.Inherits<DataModelBase>()
      .Key<&GuideStepData::Id>("ID")
      .Column<&GuideStepData::GuideId>("GuideID")
      .Column<&GuideStepData::GuideStepId>("GuideStepID")
      .Column<&GuideStepData::NextId>("NextID")
      .Columns<&GuideStepData::PauseGame>()
      .Column<&GuideStepData::PassGuideId>("PassGuideID")
      .Columns<&GuideStepData::GuideStepType, &GuideStepData::TipsText, &GuideStepData::Param,
               &GuideStepData::ClickType, &GuideStepData::ClickObj, &GuideStepData::MaskType, &GuideStepData::MaskParam,
               &GuideStepData::EmptyContinue, &GuideStepData::Spine, &GuideStepData::DelayTime>();
}

}  // namespace Vantrel::Data::Model
