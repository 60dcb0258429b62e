#pragma once
#include "engine/physics/Physics.h"
#include "framework/ashgrove/utility/Direction.h"

namespace Ashgrove::Interactive {

// Casts a ray along one of its axes late in each frame, and reports when that meets another object than before.
class RaycastDetector : public engine::Component {
 public:
  float Distance = 0;
  Ashgrove::Direction Direction = Ashgrove::Direction::ZPositive;
  engine::LayerMask Layer;
  bool Active = false;
  engine::Signal<const engine::RaycastHit&> onRayHit;  // a hit without a collider: it meets nothing any more

  // The hit that was reported last.
  engine::RaycastHit HitObject() const { return hit_; }
  // Stores and reports it, unless it is on the same object.
  void SetHitObject(const engine::RaycastHit& hit);
  // Casts the ray now.
  void OnRaycast();

 protected:
  void OnLateFrame() override;

 private:
  engine::RaycastHit hit_;
  engine::Ref<engine::Transform> hitTransform_;  // still differs from none when it is destroyed

  DESCRIBED(RaycastDetector)
};

}  // namespace Ashgrove::Interactive
