#include "data/design/progress/GuideTables.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Table {

DESCRIBE(GuideTotalTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"GuideTotal"}); }

DESCRIBE(GuideStepTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"GuideStep"}); }

}  // namespace Vantrel::Data::Table
