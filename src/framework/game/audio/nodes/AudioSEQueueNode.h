#pragma once
#include <deque>

#include "framework/game/audio/nodes/SoundNode.h"

// Plays all clips of a sound, one after another. A clip that is refused ends the chain.
class AudioSEQueueNode : public SoundNode {
 public:
  SENode node = SENode::空;

  void Play() override;
  void Queue(std::deque<std::string> clips, int maxPlayingCount);

  DESCRIBED(AudioSEQueueNode)
};
