#pragma once
// Components that keep a thing from looking or sounding the same each time.
#include "engine/base/system/Random.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioClip;
}

// Shows one of its members, drawn anew whenever it is enabled.
class RandomSetActive : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> randomObjPoll;

 protected:
  void OnWake() override { HideAll(); }
  void OnEnable() override;
  void OnDisable() override { HideAll(); }

 private:
  void HideAll();

  DESCRIBED(RandomSetActive)
};

// Gives its object's audio player another of its clips whenever that has fallen silent.
class AudioRandomSampling : public engine::Component {
 public:
  std::vector<engine::Ref<engine::AudioClip>> audioClips;
  bool loopPlay = false;  // it leaves the player alone
  engine::Ref<engine::AudioClip> lastClip, randomResult;

 protected:
  void OnFrame() override;

 private:
  // Its own, as a sound changes nothing in a battle.
  engine::RandomSource draws_{std::hash<std::string>()(engine::Random::NewGuid())};

  DESCRIBED(AudioRandomSampling)
};
