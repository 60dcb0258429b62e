#include "framework/game/audio/nodes/SoundNode.h"

#include "engine/base/types/Describe.h"
#include "framework/game/audio/AudioSystem.h"

using namespace engine;

const AudioSEData* SoundNode::FindSound(SENode node) {
  const Ref<AudioSystem> audio = AudioSystem::Existing();
  return audio ? audio->MapSENodeToData().Find(node) : nullptr;
}

Ref<AudioPlayer> SoundNode::PlayClip(const std::string& clipName, int maxPlayingCount, Callback<> onEnd) {
  const Callback<> guarded(this, [onEnd] { onEnd(); });
  return AudioSystem::Instance()->PlaySE(type, clipName, GetTransform().Position(), guarded, maxPlayingCount);
}

DESCRIBE(SoundNode) { type.Inherits<AudioNode>().Fields<&SoundNode::type>(); }
