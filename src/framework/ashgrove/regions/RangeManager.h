#pragma once
#include "framework/ashgrove/common/SingletonBases.h"
#include "framework/ashgrove/regions/InsideStates.h"

namespace Ashgrove::Common {

class RangeDetector;

// Lets range detectors notice its object while it is enabled.
class RangeListener : public engine::Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(RangeListener)
};

inline namespace Controller {

class RangeManager : public Singleton::DCLSingletonBase<RangeManager> {
 public:
  void RegistListener(engine::Ref<RangeListener> listener) { listeners_.Set(listener->InstanceId(), listener); }
  void RemoveListener(engine::Ref<RangeListener> listener) { listeners_.Remove(listener.InstanceId()); }
  // For each registered listener, whether it is in the detector's range now.
  InsideStates<RangeListener> Check(engine::Ref<RangeDetector> detector) const;

 private:
  engine::Dictionary<int, engine::Ref<RangeListener>> listeners_;

  DESCRIBED(RangeManager)
};

}  // namespace Controller
}  // namespace Ashgrove::Common
