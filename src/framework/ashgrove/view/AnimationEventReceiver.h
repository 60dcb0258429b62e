#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Runtime::Animation {

// Beside an animator: turns its clips' events into one that a scene can bind to.
//
//   Events: [{Time: 0.3, Method: __OnAnimationKeyFrame__, Argument: Step}]
class AnimationEventReceiver : public engine::Component {
 public:
  engine::BindableEvent<std::string> OnAnimationKeyFrame;

 private:
  void Relay(std::string eventName) { OnAnimationKeyFrame(std::move(eventName)); }

  DESCRIBED(AnimationEventReceiver)
};

}  // namespace Ashgrove::Runtime::Animation
