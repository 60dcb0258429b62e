#pragma once
#include "framework/game/audio/AudioNodeNames.h"
#include "framework/game/audio/nodes/AudioNode.h"

class AudioBGMNode : public AudioNode {
 public:
  BGMNode node{};

  void Play() override;

  DESCRIBED(AudioBGMNode)
};
