/*
 * Describes the audio configuration and its two kinds of entries field by field; the AudioSystem
 * loads the configuration as an asset.
 */
#include "framework/game/audio/AudioNodeConfig.h"

#include "engine/base/types/Describe.h"

DESCRIBE(AudioSEData) {
  type.Fields<&AudioSEData::description, &AudioSEData::clipNames, &AudioSEData::maxPlayingCount>();
}

DESCRIBE(AudioBGMData) { type.Fields<&AudioBGMData::description, &AudioBGMData::audioNode, &AudioBGMData::clipName>(); }

DESCRIBE(AudioNodeConfig) {
  using T = AudioNodeConfig;
  type.Inherits<engine::Asset>().Fields<&T::audioBGMDatas, &T::audioSEDatas, &T::AudioMixer>();
}
