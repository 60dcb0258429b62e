#pragma once
#include "framework/ashgrove/regions/InsideStates.h"

namespace Ashgrove::Common {

class RangeListener;

using RangeEventHandler = engine::BindableEvent<engine::Ref<RangeListener>>;

DESCRIBED_ENUM(RangeMode, Range2D, Range3D);

// Learns in each fixed step which RangeListeners are inside a figure on the ground, which turns with its object. A
// listener that is disabled keeps its last state and raises nothing.
class RangeDetector : public engine::Component {
 public:
  float height = 0;  // from the detector upwards; at 0, any height counts
  // While one has no listener, the message "OnRangeEnter" or "OnRangeExit" goes to the object and all below it.
  RangeEventHandler onRangeEnter;
  RangeEventHandler onRangeExit;

  virtual bool Covers(engine::Ref<engine::Transform> target) const = 0;
  void RaiseEnterEvent(engine::Ref<RangeListener> listener);
  void RaiseExitEvent(engine::Ref<RangeListener> listener);

 protected:
  void OnFixedStep() override;

 private:
  InsideStates<RangeListener> currentListeners_;

  DESCRIBED(RangeDetector)
};

// A ring; its two radii may be given in either order.
class CircularRangeDetector : public RangeDetector {
 public:
  float maxRange = 0;
  float minRange = 0;

  bool Covers(engine::Ref<engine::Transform> target) const override;

  DESCRIBED(CircularRangeDetector)
};

// The part of such a ring that lies ahead.
class SectorRangeDetector : public RangeDetector {
 public:
  float maxRange = 0;
  float minRange = 0;
  float angle = 0;  // the whole opening

  bool Covers(engine::Ref<engine::Transform> target) const override;

  DESCRIBED(SectorRangeDetector)
};

// Reaches forward from the detector, which is itself outside.
class RectangleRangeDetector : public RangeDetector {
 public:
  float width = 0;
  float distance = 0;

  bool Covers(engine::Ref<engine::Transform> target) const override;

  DESCRIBED(RectangleRangeDetector)
};

// Its base lies across the detector, and its tip ahead.
class TriangleRangeDetector : public RangeDetector {
 public:
  float width = 0;
  float distance = 0;

  bool Covers(engine::Ref<engine::Transform> target) const override;

  DESCRIBED(TriangleRangeDetector)
};

}  // namespace Ashgrove::Common
