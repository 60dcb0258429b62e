#include "engine/animation/Animated.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/Roster.h"
#include "engine/scene/loop/Loop.h"

namespace engine {

void Animated::AdvanceAll() {
  // A copy, because clips switch objects on and off. It keeps its room from frame to frame.
  static std::vector<Animated*> all;
  all = detail::Roster<Animated>::All();
  for (Animated* animated : all) {
    if (!animated->IsActiveAndEnabled()) continue;
    Guard([&] { animated->Advance(animated->Unscaled ? Time::RealDelta() : Time::Delta()); }, "an animation");
  }
}

void Animated::OnEnable() { detail::Roster<Animated>::Join(*this); }
void Animated::OnDisable() { detail::Roster<Animated>::Leave(*this); }

AT_STAGE(RunAnimations, Stage::Engine) { Loop::Add(Loop::Phase::Animation, &Animated::AdvanceAll); }

DESCRIBE(Animated) { type.Inherits<Component>().Fields<&Animated::Unscaled>(); }

}  // namespace engine
