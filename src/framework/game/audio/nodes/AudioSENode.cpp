#include "framework/game/audio/nodes/AudioSENode.h"

#include "engine/base/types/Describe.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

void RandomSoundNode::Play() {
  if (FindSound(Node())) GameHelper::Wait(Delay, On<&RandomSoundNode::RandomPlay>(this));
}

void RandomSoundNode::RandomPlay() {
  const AudioSEData* sound = FindSound(Node());
  if (!sound) return;
  const std::string clipName = AudioSystem::Instance()->DrawClip(sound->clipNames);
  OnClipDrawn(clipName);
  PlayClip(clipName, sound->maxPlayingCount);
}

Routine RandomSoundNode::ExPlay(float delay) {
  return GameHelper::IEWait(delay, On<&RandomSoundNode::RandomPlay>(this));
}

void AudioSENodeNew::OnClipDrawn(const std::string& clipName) {
  Log::Info("播放音效测试：音效枚举名{0},音频名{1},节点名{2}", node, clipName, GetTransform().Root().Owner().Name());
}

DESCRIBE(RandomSoundNode) {
  type.Inherits<SoundNode>().Fields<&RandomSoundNode::Delay>().Methods<&RandomSoundNode::RandomPlay>();
}

DESCRIBE(AudioSENode) { type.Inherits<RandomSoundNode>().Fields<&AudioSENode::node>(); }

DESCRIBE(AudioSENodeNew) {
  type.Inherits<RandomSoundNode>().Fields<&AudioSENodeNew::node>().State<&AudioSENodeNew::senode>();
}
