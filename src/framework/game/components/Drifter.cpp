#include "framework/game/components/Drifter.h"

#include "engine/base/types/Describe.h"

using namespace engine;

void Drifter::OnStart() { home_ = GetTransform().LocalPosition(); }

void Drifter::OnFrame() {
  GetTransform().Rotate(Spin * Time::Delta());
  if (Rhythm) GetTransform().SetLocalPosition(home_ + Swing * Rhythm->Curve.Evaluate(Time::Now()));
}

DESCRIBE(Drifter) { type.Inherits<Component>().Fields<&Drifter::Spin, &Drifter::Swing, &Drifter::Rhythm>(); }
