#include "data/design/progress/SystemRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(SystemOpenData) {
  type.Inherits<DataModelBase>()
      .Key<&SystemOpenData::Id>("Id")
      .Column<&SystemOpenData::SystemName>("BusinessMod")
      .Columns<&SystemOpenData::OpenCondition>()
      .Column<&SystemOpenData::PlayerLevel>("OpenLV")
      .Columns<&SystemOpenData::Icon>()
      .Column<&SystemOpenData::Desc>("Description")
      .State<&SystemOpenData::isOpen>();
}

DESCRIBE(BusinessModData) {
  type.Inherits<DataModelBase>()
      .Key<&BusinessModData::Id>("Id")
      .Columns<&BusinessModData::BusinessMod, &BusinessModData::OpenCondition, &BusinessModData::Icon,
               &BusinessModData::OpenLV, &BusinessModData::Description>();
}

}  // namespace Vantrel::Data::Model
