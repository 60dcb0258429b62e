#pragma once
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "framework/game/audio/AudioNodeNames.h"

namespace engine {
class AudioMixer;
}

struct AudioSEData {
  std::string description;  // the name of its SENode
  std::vector<std::string> clipNames;
  int maxPlayingCount = -1;  // see AudioSystem::PlaySE
  DESCRIBED(AudioSEData)
};

struct AudioBGMData {
  std::string description;
  BGMNode audioNode{};
  std::string clipName;
  DESCRIBED(AudioBGMData)
};

// Which clips the named pieces and sounds play.
class AudioNodeConfig : public engine::Asset {
 public:
  std::vector<AudioBGMData> audioBGMDatas;
  std::vector<AudioSEData> audioSEDatas;
  // With the groups of AudioLable, and the parameters "MainVolume", "BGMVolume" and "EffectVolume".
  engine::Ref<engine::AudioMixer> AudioMixer;

  DESCRIBED(AudioNodeConfig)
};
