#include "framework/game/audio/nodes/AudioBGMNode.h"

#include "engine/base/types/Describe.h"
#include "framework/game/audio/AudioSystem.h"

void AudioBGMNode::Play() {
  const engine::Ref<AudioSystem> audio = AudioSystem::Existing();
  if (const AudioBGMData* piece = audio ? audio->MapBGMNodeToData().Find(node) : nullptr)
    audio->PlayBGM(piece->clipName);
}

DESCRIBE(AudioBGMNode) { type.Inherits<AudioNode>().Fields<&AudioBGMNode::node>(); }
