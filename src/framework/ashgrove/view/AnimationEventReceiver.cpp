/*
 * Describes the receiver to the engine: it requires an animator, and scenes can bind its event.
 */
#include "framework/ashgrove/view/AnimationEventReceiver.h"

#include "engine/animation/animator/Animator.h"
#include "engine/base/types/Describe.h"

namespace Ashgrove::Runtime::Animation {

// Clips call Relay by this text, so both must change together.
DESCRIBE(AnimationEventReceiver) {
  type.Inherits<Component>()
      .Requires<engine::Animator>()
      .Fields<&AnimationEventReceiver::OnAnimationKeyFrame>()
      .Method<&AnimationEventReceiver::Relay>("__OnAnimationKeyFrame__");
}

}  // namespace Ashgrove::Runtime::Animation
