#pragma once

namespace engine {

class Component;

struct StepChoice {
  bool FixedStep = false;
  bool Frame = false;
  bool LateFrame = false;
};

// For a component that learns only on waking which of its three stepped hooks have work: the others are not called and
// cost nothing. To be called from OnWake.
void ChooseSteps(Component& component, StepChoice wanted);

}  // namespace engine
