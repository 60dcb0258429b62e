#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

// Calls an action whenever the particle system of its object has come to rest.
class ParticleSystemCallback : public engine::Component {
 public:
  // Replaces the earlier one.
  void AddCallback(engine::Callback<> action) { callBack_ = std::move(action); }
  void RemoveCallBack() { callBack_ = nullptr; }

  void OnParticlesStopped() override { callBack_(); }

 protected:
  void OnWake() override;
  void OnDestroy() override { RemoveCallBack(); }

 private:
  engine::Callback<> callBack_;

  DESCRIBED(ParticleSystemCallback)
};

// Keeps the particles at and below its object moving while the game is paused.
class PauseToPlayParticle : public engine::Component {
 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override { systems_.clear(); }

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> systems_;

  DESCRIBED(PauseToPlayParticle)
};
