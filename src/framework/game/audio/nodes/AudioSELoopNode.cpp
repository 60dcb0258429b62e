#include "framework/game/audio/nodes/AudioSELoopNode.h"

#include "engine/base/types/Describe.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr float MutedPause = 1;

}  // namespace

bool LoopingSoundNode::Prepare(const ClipNames& loopClips) {
  Stop();
  if (loopClips.empty()) {
    Log::Error("音频节点{0} 样本数量 不足以播放循环音效 ，请检查音频节点配置文件！", node);
    return false;
  }
  onEndAction = On<&LoopingSoundNode::Loop>(this);
  return true;
}

void LoopingSoundNode::Loop(ClipNames clipNames, int maxPlayingCount) {
  Lead(AudioSystem::Instance()->DrawClip(clipNames), clipNames, maxPlayingCount);
}

void LoopingSoundNode::Lead(const std::string& clipName, const ClipNames& loopClips, int maxPlayingCount) {
  const auto goOn = [this, loopClips, maxPlayingCount] {
    playingAudioSource = nullptr;
    onEndAction(loopClips, maxPlayingCount);
  };
  playingAudioSource = PlayClip(clipName, maxPlayingCount, goOn);
  const Ref<GameSettings> settings = GameSettings::Existing();
  if (settings && settings->IsSEMute()) delay_ = GameHelper::Wait(MutedPause, {this, goOn});
}

void LoopingSoundNode::Stop() {
  delay_.Stop();
  onEndAction = nullptr;
  const Ref<AudioPlayer> player = std::exchange(playingAudioSource, nullptr);
  if (const Ref<AudioSystem> audio = AudioSystem::Existing()) audio->StopSE(type, player);
}

void AudioSELoopNode::Play() {
  const AudioSEData* found = FindSound(node);
  if (!found || !Prepare(found->clipNames)) return;
  const Callback<> begin(this, [this, sound = *found] { onEndAction(sound.clipNames, sound.maxPlayingCount); });
  delay_ = GameHelper::Wait(loopDelay, begin);
}

void AudioSELoopNode::Stop() {
  LoopingSoundNode::Stop();
  Log::Info("停止音效！ AudioSELoopNode");
}

void AudioSELoopNode::OnDisable() {
  if (isStopOnDisable) Stop();
}

void AudioSEQueueLoopNode::Play() {
  const AudioSEData* sound = FindSound(node);
  if (!sound) return;
  const ClipNames& all = sound->clipNames;
  const ClipNames rest(all.begin() + !all.empty(), all.end());
  if (Prepare(rest)) Lead(all.front(), rest, sound->maxPlayingCount);
}

DESCRIBE(LoopingSoundNode) {
  using T = LoopingSoundNode;
  type.Inherits<SoundNode>()
      .Fields<&T::node, &T::loopDelay>()
      .State<&T::onEndAction, &T::playingAudioSource>()
      .Methods<&T::Loop>();
}

DESCRIBE(AudioSELoopNode) { type.Inherits<LoopingSoundNode>().Fields<&AudioSELoopNode::isStopOnDisable>(); }

DESCRIBE(AudioSEQueueLoopNode) { type.Inherits<LoopingSoundNode>(); }
