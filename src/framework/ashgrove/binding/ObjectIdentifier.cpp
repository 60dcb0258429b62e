/*
 * Describes ObjectIdentifier to the type system, giving its private id_ and type_ the names "id"
 * and "type".
 */
#include "framework/ashgrove/binding/ObjectIdentifier.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Common {

DESCRIBE(ObjectIdentifier) {
  using I = ObjectIdentifier;
  type.Inherits<Component>()
      .Field<&I::id_>("id")
      .Field<&I::type_>("type")
      .State<&I::Target>()
      .Properties<&I::Id, &I::Type>();
}

}  // namespace Ashgrove::Common
