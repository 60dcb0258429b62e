#include "data/table/DataBinder.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Data::Core {

DESCRIBE(DataBindedBehaviour) {
  type.Inherits<engine::Component>().Implements<IDataBinder>().Methods<&DataBindedBehaviour::Notify>();
}

}  // namespace Ashgrove::Data::Core
