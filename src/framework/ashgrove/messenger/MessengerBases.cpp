/*
 * Describes the messenger bases: behaviours get their execution order here, while the singleton
 * template sets its own in DescribeInherited.
 */
#include "framework/ashgrove/messenger/MessengerBases.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Common::inline Internal {

DESCRIBE(MessengerBehaviourBase) {
  type.Inherits<Component>().ExecutionOrder(Config::ExecutionOrder::MESSENGER_OBJECT);
}

DESCRIBE(MessengerObjectBase) { type.Methods<&MessengerObjectBase::Dispose>(); }

}  // namespace Ashgrove::Common::inline Internal
