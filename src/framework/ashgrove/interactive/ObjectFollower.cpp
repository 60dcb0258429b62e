/*
 * Sets the position to target plus offset late in each frame; the offset does not turn with the
 * target.
 */
#include "framework/ashgrove/interactive/ObjectFollower.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Interactive {

void ObjectFollower::OnLateFrame() {
  if (target) GetTransform().SetPosition(target->Position() + offset);
}

DESCRIBE(ObjectFollower) { type.Inherits<Component>().Fields<&ObjectFollower::target, &ObjectFollower::offset>(); }

}  // namespace Ashgrove::Interactive
