#pragma once
#include "data/design/DesignTable.h"
#include "data/design/progress/GuideRows.h"

namespace Vantrel::Data::Table {

class GuideTotalTable : public KelvoTable<int, GuideTotalData> {
  DESCRIBED(GuideTotalTable)
};

class GuideStepTable : public KelvoTable<int, GuideStepData> {
  DESCRIBED(GuideStepTable)
};

}  // namespace Vantrel::Data::Table
