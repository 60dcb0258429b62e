#include "framework/game/audio/nodes/AudioSEQueueNode.h"

#include "engine/base/types/Describe.h"
#include "framework/game/audio/AudioNodeConfig.h"

void AudioSEQueueNode::Play() {
  if (const AudioSEData* sound = FindSound(node)) {
    Queue({sound->clipNames.begin(), sound->clipNames.end()}, sound->maxPlayingCount);
  }
}

void AudioSEQueueNode::Queue(std::deque<std::string> clips, int maxPlayingCount) {
  if (clips.empty()) return;
  const std::string first = clips.front();
  clips.pop_front();
  PlayClip(first, maxPlayingCount, [this, clips, maxPlayingCount] { Queue(clips, maxPlayingCount); });
}

DESCRIBE(AudioSEQueueNode) {
  type.Inherits<SoundNode>().Fields<&AudioSEQueueNode::node>().Methods<&AudioSEQueueNode::Queue>();
}
