#pragma once
#include "framework/ashgrove/pool/PrefabPoolObject.h"

namespace engine {
class ParticleSystem;
}

namespace Ashgrove::Interactive {

// Plays the particle systems that are active at and below its object when it wakes.
class ParticlePlayer : public Common::PrefabPoolObjectBase {
 public:
  // Within a second after all have stopped, the object goes back to its pool; without one it is destroyed.
  bool despawnOnFinish = true;
  bool playOnSpawn = false;  // also on waking

  void Play();
  void Stop();
  // Watches for the end, as Play does with `despawnOnFinish`, for as long as the player is active and enabled.
  void Check();

  void OnSpawn() override;
  void OnDespawn() override { Stop(); }

 protected:
  void OnWake() override;

 private:
  engine::Routine Watch();

  std::vector<engine::Ref<engine::ParticleSystem>> particles_;
  engine::RoutineHandle watching_;

  DESCRIBED(ParticlePlayer)
};

}  // namespace Ashgrove::Interactive
