/*
 * Keeps the range listeners by instance id, which they enter when enabled and leave when disabled,
 * and tests them against a detector on request.
 */
#include "framework/ashgrove/regions/RangeManager.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/regions/RangeDetector.h"

using namespace engine;

namespace Ashgrove::Common {

void RangeListener::OnEnable() { RangeManager::I()->RegistListener(this); }

void RangeListener::OnDisable() {
  if (const Ref<RangeManager> manager = RangeManager::Existing()) manager->RemoveListener(this);
}

DESCRIBE(RangeListener) { type.Inherits<Component>(); }

InsideStates<RangeListener> RangeManager::Check(Ref<RangeDetector> detector) const {
  InsideStates<RangeListener> states;
  for (const auto& [id, listener] : listeners_) {
    // Destroyed listeners are left out of the result. Without a detector, the live ones are all
    // reported as outside.
    if (listener) states.Add(listener, detector && detector->Covers(listener->GetTransform()));
  }
  return states;
}

DESCRIBE(RangeManager) {
  type.Methods<&RangeManager::RegistListener, &RangeManager::RemoveListener, &RangeManager::Check>();
}

}  // namespace Ashgrove::Common
