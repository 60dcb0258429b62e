#pragma once
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/interactive/RaycastDetector.h"

namespace Ashgrove::Interactive {

// Ray detectors by name: those at and below its object when it wakes, and those that are added. A name that is taken,
// or one that is unknown, throws.
class RaycastGroupManager : public engine::Component {
 public:
  engine::Signal<const std::string&, const engine::RaycastHit&> onRayHit;  // of the added detectors only

  // On a new child that stands at the world's origin and looks forward; unless it is said, on the layer "Default".
  void AddDetector(const std::string& detectorName, float distance,
                   engine::LayerMask layerMask = engine::LayerMask::Of({"Default"}), bool active = true);
  // Its object stays.
  void RemoveDetector(const std::string& detectorName);
  // The hit that it reported last.
  engine::RaycastHit CheckDetector(const std::string& detectorName) const { return Find(detectorName)->HitObject(); }
  engine::RaycastHit operator[](const std::string& detectorName) const { return CheckDetector(detectorName); }

 protected:
  void OnWake() override;

 private:
  engine::Ref<RaycastDetector> Find(const std::string& name) const;
  void RequireFree(const std::string& name) const;

  engine::Dictionary<std::string, engine::Ref<RaycastDetector>> detectors_;

  DESCRIBED(RaycastGroupManager)
};

}  // namespace Ashgrove::Interactive
