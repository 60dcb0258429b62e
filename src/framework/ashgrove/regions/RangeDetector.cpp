/*
 * Four detectors share one way of noticing listeners and differ in the figure that Covers tests.
 * In each fixed step the base class asks RangeManager for the state of the registered listeners,
 * and the manager calls Covers back for each of them. The answer is compared with the last one,
 * and each difference raises an event or sends a message.
 */
#include "framework/ashgrove/regions/RangeDetector.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/regions/RangeHelper.h"
#include "framework/ashgrove/regions/RangeManager.h"

using namespace engine;

namespace Ashgrove::Common {

// Leaves currentListeners_ as it is, so an event raised by hand does not change what the next step
// compares with.
void RangeDetector::RaiseEnterEvent(Ref<RangeListener> listener) {
  RaiseOrBroadcast(*this, onRangeEnter, "OnRangeEnter", listener);
}

void RangeDetector::RaiseExitEvent(Ref<RangeListener> listener) {
  RaiseOrBroadcast(*this, onRangeExit, "OnRangeExit", listener);
}

void RangeDetector::OnFixedStep() {
  UpdateStates(currentListeners_, RangeManager::I()->Check(this), [this](Ref<RangeListener> listener, bool inside) {
    inside ? RaiseEnterEvent(listener) : RaiseExitEvent(listener);
  });
}

bool CircularRangeDetector::Covers(Ref<Transform> target) const {
  // With the radii 5 and 2, a target 3 ahead and 4 aside is at distance 5, which still counts.
  return RangeHelper::InCircularRangeOf(target, GetTransform(), maxRange, minRange, height);
}

bool SectorRangeDetector::Covers(Ref<Transform> target) const {
  return RangeHelper::InSectorRangeOf(target, GetTransform(), maxRange, minRange, angle, height);
}

bool RectangleRangeDetector::Covers(Ref<Transform> target) const {
  return RangeHelper::InRectangleRangeOf(target, GetTransform(), width, distance, height);
}

bool TriangleRangeDetector::Covers(Ref<Transform> target) const {
  // With width 4 and distance 10 the figure reaches 2 to each side at the detector, 1 to each side
  // at 5 ahead, and ends at 10.
  return RangeHelper::InTriangleRangeOf(target, GetTransform(), width, distance, height);
}

DESCRIBE(RangeDetector) {
  using D = RangeDetector;
  type.Inherits<Component>()
      .Fields<&D::height, &D::onRangeEnter, &D::onRangeExit>()
      .Methods<&D::Covers, &D::RaiseEnterEvent, &D::RaiseExitEvent>();
}

DESCRIBE(CircularRangeDetector) {
  type.Inherits<RangeDetector>().Fields<&CircularRangeDetector::maxRange, &CircularRangeDetector::minRange>();
}

DESCRIBE(SectorRangeDetector) {
  using D = SectorRangeDetector;
  type.Inherits<RangeDetector>().Fields<&D::maxRange, &D::minRange, &D::angle>();
}

DESCRIBE(RectangleRangeDetector) {
  type.Inherits<RangeDetector>().Fields<&RectangleRangeDetector::width, &RectangleRangeDetector::distance>();
}

DESCRIBE(TriangleRangeDetector) {
  type.Inherits<RangeDetector>().Fields<&TriangleRangeDetector::width, &TriangleRangeDetector::distance>();
}

}  // namespace Ashgrove::Common
