/*
 * Hands a component's choice of stepped hooks to Hooks::Narrow, with the fourth flag always true.
 */
#include "engine/scene/loop/StepChoice.h"

#include "engine/scene/loop/Hooks.h"

namespace engine {

void ChooseSteps(Component& component, StepChoice wanted) {
  detail::Hooks::Narrow(component, {wanted.FixedStep, wanted.Frame, wanted.LateFrame, true});
}

}  // namespace engine
