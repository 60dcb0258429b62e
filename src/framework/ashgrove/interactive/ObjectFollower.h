#pragma once
#include "engine/scene/Component.h"

namespace Ashgrove::Interactive {

// Keeps its object at an offset from the target, in the world. Without a target it stays where it is.
class ObjectFollower : public engine::Component {
 public:
  engine::Ref<engine::Transform> target;
  engine::Vector3 offset;

 protected:
  void OnLateFrame() override;

  DESCRIBED(ObjectFollower)
};

}  // namespace Ashgrove::Interactive
