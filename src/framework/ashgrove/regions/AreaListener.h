#pragma once
#include "engine/base/async/Task.h"
#include "framework/ashgrove/regions/Area.h"
#include "framework/ashgrove/regions/InsideStates.h"

namespace Ashgrove::Common {

using AreaEventHandler = engine::BindableEvent<engine::Ref<Area>>;

// Learns in which areas its object is. A check begins in a fixed step and runs on a worker, so the events come a little
// later. An area that is disabled keeps its last state and raises nothing.
class AreaListener : public engine::Component {
 public:
  // While one has no listener, the message "OnAreaEnter" or "OnAreaExit" goes to the object and all below it.
  AreaEventHandler onAreaEnter;
  AreaEventHandler onAreaExit;

  bool In(engine::Ref<Area> area) const { return area && currentAreas_.ValueOr(area); }
  std::vector<engine::Ref<Area>> GetCurrentAreas() const;
  void RaiseEnterEvent(engine::Ref<Area> area) { RaiseOrBroadcast(*this, onAreaEnter, "OnAreaEnter", area); }
  void RaiseExitEvent(engine::Ref<Area> area) { RaiseOrBroadcast(*this, onAreaExit, "OnAreaExit", area); }

 protected:
  void OnEnable() override;
  void OnFixedStep() override;
  void OnDisable() override;

 private:
  engine::Task<> Check();

  InsideStates<Area> currentAreas_;
  bool isChecking_ = false;

  DESCRIBED(AreaListener)
};

inline namespace Helper {
namespace AreaHelper {

inline bool Contains(engine::Ref<Area> area, engine::Ref<AreaListener> listener) { return listener->In(area); }

}  // namespace AreaHelper
}  // namespace Helper
}  // namespace Ashgrove::Common
