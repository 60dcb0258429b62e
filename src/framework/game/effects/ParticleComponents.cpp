#include "framework/game/effects/ParticleComponents.h"

#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"

using namespace engine;

void ParticleSystemCallback::OnWake() {
  if (const Ref<ParticleSystem> system = GetComponent<ParticleSystem>())
    system->StopAction = ParticleStopAction::Notify;
}

void PauseToPlayParticle::OnEnable() { systems_ = GetComponentsInChildren<ParticleSystem>(); }

void PauseToPlayParticle::OnFrame() {
  if (Time::Scale() != 0) return;
  for (const Ref<ParticleSystem>& system : systems_) {
    if (!system) continue;
    system->Simulate(Time::RealDelta(), Descendants::Skip);
    // Playing one that has run out would begin it again.
    if (system->IsPaused()) system->Play(Descendants::Skip);
  }
}

DESCRIBE(ParticleSystemCallback) {
  type.Inherits<Component>().Methods<&ParticleSystemCallback::AddCallback, &ParticleSystemCallback::RemoveCallBack>();
}

DESCRIBE(PauseToPlayParticle) { type.Inherits<Component>(); }
