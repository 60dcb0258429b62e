#include "framework/game/audio/nodes/AudioBGMNode.h"

#include "engine/base/types/Describe.h"
#include "framework/game/audio/AudioSystem.h"

void AudioBGMNode::Play() {
  if (const engine::Ref<AudioSystem> audio = AudioSystem::Existing()) audio->PlayPiece(node);
}

DESCRIBE(AudioBGMNode) { type.Inherits<AudioNode>().Fields<&AudioBGMNode::node>(); }
