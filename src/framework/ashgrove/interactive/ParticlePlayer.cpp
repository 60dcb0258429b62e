/*
 * Collects its particle systems once on waking, then plays and stops them as a group. Play can
 * start a routine that polls them and retires the object when none is running any more.
 */
#include "framework/ashgrove/interactive/ParticlePlayer.h"

#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"

using namespace engine;

namespace Ashgrove::Interactive {

void ParticlePlayer::OnWake() {
  particles_ = GetComponentsInChildren<ParticleSystem>();
  // Stopping comes first, or the next call's Play would be undone.
  Stop();
  OnSpawn();
}

void ParticlePlayer::OnSpawn() {
  if (playOnSpawn) Play();
}

void ParticlePlayer::Play() {
  for (const Ref<ParticleSystem>& system : particles_) {
    if (system) system->Play();
  }
  if (despawnOnFinish) Check();
}

void ParticlePlayer::Stop() {
  for (const Ref<ParticleSystem>& system : particles_) {
    if (system) system->Stop();
  }
}

void ParticlePlayer::Check() {
  // Ends the earlier watch, so that repeated calls leave one routine.
  watching_.Stop();
  if (Owner().ActiveInHierarchy()) watching_ = StartRoutine(Watch());
}

Routine ParticlePlayer::Watch() {
  // Polls once a second: an end at 2.3 seconds is noticed at about 3.
  const auto isRunning = [](const Ref<ParticleSystem>& system) { return system && !system->IsStopped(); };
  while (Enabled() && std::ranges::any_of(particles_, isRunning)) co_await Seconds(1);
  if (Enabled()) NativePoolBase() ? Despawn() : Owner().Destroy();
}

DESCRIBE(ParticlePlayer) {
  using P = ParticlePlayer;
  type.Inherits<PrefabPoolObjectBase>()
      .Fields<&P::despawnOnFinish, &P::playOnSpawn>()
      .Methods<&P::Play, &P::Stop, &P::Check>();
}

}  // namespace Ashgrove::Interactive
