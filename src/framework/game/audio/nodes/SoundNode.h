#pragma once
#include <string>

#include "framework/game/audio/AudioNodeNames.h"
#include "framework/game/audio/AudioType.h"
#include "framework/game/audio/nodes/AudioNode.h"

namespace engine {
class AudioPlayer;
}
struct AudioSEData;

// What the nodes that play sounds share.
class SoundNode : public AudioNode {
 public:
  AudioType type = AudioType::System;

 protected:
  // None when it is not configured.
  static const AudioSEData* FindSound(SENode node);
  // Where the object is. `onEnd` is dropped when this component is gone by then.
  engine::Ref<engine::AudioPlayer> PlayClip(const std::string& clipName, int maxPlayingCount,
                                            engine::Callback<> onEnd = nullptr);

  DESCRIBED(SoundNode)
};
