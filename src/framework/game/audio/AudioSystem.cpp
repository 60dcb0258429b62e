/*
 * Plays one piece of music at a time on a looping player of its own, and sounds on players that
 * are taken from idle lists by type and parked there again. Init has to find the configuration
 * first, as without the music player nothing is played. A sound is entered in running_ with the
 * routine that waits for its end, and both its natural end and an early stop go through
 * SEEndAction. Entering a room and clearing the battle decide how many idle players are kept.
 * Volumes reach the mixer as decibels.
 */
#include "framework/game/audio/AudioSystem.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

// The level at which a fade ends, and the lower end of the main volume's scale.
constexpr float Silence = -80;
constexpr float FadeSeconds = 0.5f;

// Full volume 1 gives 0 dB, 0.1 gives -24 and the default 0.8 about -2.3. The floor of 0.01 keeps
// the logarithm away from zero, so a volume of 0 ends at -48 dB.
float Decibels(float volume) { return 24 * std::log10(std::max(0.01f, volume)); }

}  // namespace

void AudioSystem::OnWake() {
  MonoSingleton::OnWake();
  held_.Listen(On<&AudioSystem::OnEnterRoom>(this));
  held_.Listen(On<&AudioSystem::OnBattleClear>(this));
}

Ref<AudioSystem> AudioSystem::Init() {
  const auto config = GameHelper::LoadResource<AudioNodeConfig>(ResourceType::Config, "AudioNodeConfig");
  if (!config || !config->AudioMixer) {
    Log::Error("[AudioSystem] Error: 当前没有正确的AudioNodeConfig配置文件");
    return MonoSingleton::Init();
  }
  mixer_ = config->AudioMixer;
  // A repeated Init keeps the players it has and only reads the nodes and settings again. The
  // first one makes the music player and one idle player for each other type.
  if (!bgmPlayer_) {
    bgmPlayer_ = MakePlayer(AudioType::BGM);
    for (const AudioLable& lable : AudioLable::All()) {
      if (lable.type != AudioType::BGM) idle_[lable.type].push_back(MakePlayer(lable.type));
    }
  }
  ReadNodes(*config);

  GameSettings& settings = *GameSettings::Instance();
  SetMaindB(maindB_);
  SetBGMMute(settings.IsBGMMute());
  SetBGMdBEx(settings.GetBGMVolume());
  SetSEdBEx(settings.GetSEVolume());
  return MonoSingleton::Init();
}

// If a node occurs twice, the first entry stays and the second is logged.
void AudioSystem::ReadNodes(const AudioNodeConfig& config) {
  pieces_.Clear();
  sounds_.Clear();
  for (const AudioBGMData& piece : config.audioBGMDatas) {
    if (!pieces_.TryAdd(piece.audioNode, piece)) Log::Error("音频配置文件BGM节点类型重复  {0}", piece.audioNode);
  }
  for (const AudioSEData& sound : config.audioSEDatas) {
    // ParseSENode throws on an unknown name, so each entry gets a guard of its own.
    Guard([&] {
      const SENode node = ParseSENode(sound.description);
      if (!sounds_.TryAdd(node, sound)) Log::Error("音频配置文件 SE节点类型重复  {0}", node);
    });
  }
}

Ref<AudioPlayer> AudioSystem::MakePlayer(AudioType type) {
  const AudioLable& lable = AudioLable::Of(type);
  const Ref<SceneObject> object = SceneObject::Create(Format("audio_{0}Player", lable.clipLable), GetTransform());
  return object->AddComponent<AudioPlayer>([&](AudioPlayer& player) {
    player.PlayOnEnable = false;
    player.Loop = type == AudioType::BGM;
    player.Output = mixer_ ? mixer_->FindGroup(lable.mixerPath) : nullptr;
  });
}

Ref<AudioPlayer> AudioSystem::TakePlayer(AudioType type) {
  auto& idle = idle_[type];
  // A player may have been destroyed while it was idle; such empty references must go before the
  // front is taken.
  std::erase(idle, nullptr);
  if (idle.empty()) return MakePlayer(type);
  const Ref<AudioPlayer> player = idle.front();
  idle.pop_front();
  return player;
}

// A known clip is used again as long as it still exists, otherwise it is loaded anew. The label in
// the name decides the type, and a name without one is refused before anything is loaded.
Ref<AudioClip> AudioSystem::FindClip(const std::string& name) {
  if (const AudioRes* known = clips_.Find(name); known && known->clipData) return known->clipData;
  const std::optional<AudioType> type = AudioLable::TypeOfClip(name);
  const Ref<AudioClip> clip = type ? GameHelper::LoadAudioClip(name) : nullptr;
  if (clip) {
    clips_.Set(name, {name, clip, *type});
  } else {
    Log::Error("[AudioSystem] The clip \"{0}\" {1}", name, type ? "is missing" : "has no label in its name");
  }
  return clip;
}

void AudioSystem::InitAudioResData() {
  for (const Ref<AudioClip>& clip : GameHelper::LoadAllResource<AudioClip>(ResourceType::Audio)) {
    if (!clip) continue;
    if (const auto type = AudioLable::TypeOfClip(clip->Name)) clips_.Set(clip->Name, {clip->Name, clip, *type});
  }
}

void AudioSystem::PlayBGM(const std::string& clipName) {
  const Ref<AudioClip> clip = bgmPlayer_ ? FindClip(clipName) : nullptr;
  if (!clip) return;
  // Ends an earlier fade, so that the piece it was leading to does not start over the one wanted
  // now.
  bgmFade_.Kill();
  if (!bgmPlayer_->IsPlaying()) return StartMusic(clip);
  // Starts from the current level, not the chosen volume, so a request in the middle of a fade
  // makes no jump.
  bgmFade_ =
      Tweens::Between(bgmdB_, Silence, FadeSeconds, On<&AudioSystem::SetBGMdB>(this), this).OnComplete([this, clip] {
        StartMusic(clip);
      });
}

void AudioSystem::PlayPiece(BGMNode node) {
  if (const AudioBGMData* piece = pieces_.Find(node)) PlayBGM(piece->clipName);
}

void AudioSystem::StartMusic(Ref<AudioClip> clip) {
  // A clip with the music label may also have been started through PlaySE; it is stopped, so that
  // two pieces do not sound together.
  for (const Ref<AudioPlayer>& player : running_.Keys()) {
    const RunningSound& sound = running_.At(player);
    if (AudioLable::TypeOfClip(sound.ClipName) == AudioType::BGM) StopSE(sound.Type, player);
  }
  // The fade has left the level at Silence, so the chosen volume must be set again before the new
  // piece plays.
  SetBGMdBEx(GameSettings::Instance()->GetBGMVolume());
  bgmPlayer_->Clip = clip;
  bgmPlayer_->Play();
}

void AudioSystem::StopBGM() {
  bgmFade_.Kill();
  if (!bgmPlayer_) return;
  bgmPlayer_->Stop();
  SetBGMdBEx(GameSettings::Instance()->GetBGMVolume());  // a fade may have been under way
}

// Mutes the player and not the mixer's group, so the volume is untouched and the piece runs on
// unheard.
void AudioSystem::SetBGMMute(bool bMute) {
  if (bgmPlayer_) bgmPlayer_->Mute = bMute;
}

Ref<AudioPlayer> AudioSystem::PlaySE(AudioType type, const std::string& clipName, Vector3 pos, Callback<> onEnd,
                                     int maxParallelismCount) {
  // While the application quits, objects that sound when they are disabled may outlast the settings.
  const Ref<GameSettings> settings = bgmPlayer_ && IsActiveAndEnabled() ? GameSettings::Existing() : nullptr;
  if (!settings || settings->IsSEMute() || type == AudioType::BGM) return nullptr;
  // A limit below 1, such as the default -1, means that copies are not counted against anything.
  if (maxParallelismCount >= 1 && copiesPlaying_.ValueOr(clipName) > maxParallelismCount) return nullptr;
  const Ref<AudioClip> clip = FindClip(clipName);
  if (!clip) return nullptr;

  const Ref<AudioPlayer> player = TakePlayer(type);
  player->GetTransform().SetPosition(pos);
  player->PlayOneShot(clip);
  ++copiesPlaying_[clipName];
  // Hosted here, where the battle's clear cannot kill it.
  const RoutineHandle end = StartRoutine(GameHelper::IEWait(clip->Length(), [this, type, player, onEnd] {
    // The player is parked and the count lowered before onEnd runs, so onEnd can start the same
    // sound again.
    StopSE(type, player);
    onEnd();
  }));
  running_.Add(player, {type, clipName, end});
  return player;
}

// The caller's onEnd is not run on an early stop: null is passed on here, and SEEndAction stops
// the routine that would have called it.
void AudioSystem::StopSE(AudioType type, Ref<AudioPlayer> audioSource) {
  if (audioSource) audioSource->Stop();
  SEEndAction(type, audioSource, nullptr);
}

// The type argument is ignored in favour of the one recorded at the start. A player that is not in
// running_ has ended already, so a second stop does not lower the count again. The entry is
// removed last because "sound" points into it.
void AudioSystem::SEEndAction(AudioType, Ref<AudioPlayer> audioSource, Callback<> onEnd) {
  if (const RunningSound* sound = running_.Find(audioSource)) {
    sound->End.Stop();
    --copiesPlaying_[sound->ClipName];
    Park(audioSource, sound->Type);
    running_.Remove(audioSource);
  }
  onEnd();
}

// Outside a room one idle player per type is enough: if three sounds of a type end while its list
// is empty, the first player is kept and two are destroyed.
void AudioSystem::Park(Ref<AudioPlayer> player, AudioType type) {
  if (keepsCrowd_ || idle_[type].empty()) {
    idle_[type].push_back(player);
  } else if (player) {
    player->Owner().Destroy();
  }
}

void AudioSystem::OnEnterRoom(const EnterRoomEvent&) {
  Clear();
  // From now until the battle is cleared, Park keeps whatever it gets, which saves making players
  // anew in a fight.
  keepsCrowd_ = true;
}

void AudioSystem::OnBattleClear(const BattleClearEvent&) {
  Clear();
  // Must come before the loop, or Park would keep everything.
  keepsCrowd_ = false;
  for (auto& [type, players] : idle_) {
    // The exchange empties the list first, so that Park fills it afresh: of four idle players one
    // stays and three are destroyed.
    for (const Ref<AudioPlayer>& player : std::exchange(players, {})) Park(player, type);
  }
}

// Without a mixer the setters below still remember the level.
void AudioSystem::SetLevel(std::string_view parameter, float decibels) {
  if (mixer_) mixer_->SetFloat(parameter, decibels);
}

void AudioSystem::SetMaindB(float v) { SetLevel("MainVolume", maindB_ = v); }
void AudioSystem::SetBGMdB(float v) { SetLevel("BGMVolume", bgmdB_ = v); }
void AudioSystem::SetSEdB(float v) { SetLevel("EffectVolume", sedB_ = v); }
// The main volume is linear in decibels, unlike the other two: 0 gives -80, 0.8 gives 0 and 1
// gives 20.
void AudioSystem::SetMaindBEx(float v) { SetMaindB(v * 100 + Silence); }
void AudioSystem::SetBGMdBEx(float v) { SetBGMdB(Decibels(v)); }
void AudioSystem::SetSEdBEx(float v) { SetSEdB(Decibels(v)); }

DESCRIBE(AudioRes) { type.Fields<&AudioRes::clipName, &AudioRes::clipData, &AudioRes::type>(); }

// PlaySE is described apart because of its defaults, which belong to its last three parameters:
// position, onEnd and the limit.
DESCRIBE(AudioSystem) {
  using T = AudioSystem;
  type.Properties<&T::MapBGMNodeToData, &T::MapSENodeToData, &T::MapNameToAudioData, &T::maindB, &T::bgmdB, &T::sedB>()
      .Methods<&T::PlayBGM, &T::StopBGM, &T::SetBGMMute, &T::StopSE, &T::SEEndAction, &T::SetMaindB, &T::SetBGMdB,
               &T::SetSEdB, &T::SetMaindBEx, &T::SetBGMdBEx, &T::SetSEdBEx, &T::Clear, &T::InitAudioResData>()
      .Methods<&T::PlaySE>()
      .Defaults({Vector3::Zero, nullptr, -1});
}
