#include "data/design/chapters/ChallengeTables.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Table {

DESCRIBE(ChallengeTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"instance_enable"}); }

DESCRIBE(ChallengeGroupTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"instance_entrance"}); }

}  // namespace Vantrel::Data::Table
