#pragma once
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/system/Random.h"
#include "engine/tween/Tween.h"
#include "framework/core/Holder.h"
#include "framework/core/MonoSingleton.h"
#include "framework/game/audio/AudioNodeConfig.h"
#include "framework/game/audio/AudioType.h"

namespace engine {
class AudioClip;
class AudioPlayer;
}  // namespace engine

struct BattleClearEvent;
struct EnterRoomEvent;

struct AudioRes {
  std::string clipName;
  engine::Ref<engine::AudioClip> clipData;
  AudioType type{};
  DESCRIBED(AudioRes)
};

// The game's music, on one player, and its sounds, on a growing pool of players for each type. Clips are named; one
// that is missing, or whose name has no label, is reported and not played. Until Init has found its configuration
// nothing is played at all.
class AudioSystem : public Holder<MonoSingleton<AudioSystem>> {
 public:
  // Reads "AudioNodeConfig" and applies the player's settings. A faulty entry is reported and skipped.
  engine::Ref<AudioSystem> Init() override;

  const engine::Dictionary<BGMNode, AudioBGMData>& MapBGMNodeToData() const { return pieces_; }
  const engine::Dictionary<SENode, AudioSEData>& MapSENodeToData() const { return sounds_; }

  // Music that is playing fades out first. A piece that plays as a sound, like the jingle of a result, gives way.
  void PlayBGM(const std::string& clipName);
  // The piece that is configured for it, if there is one.
  void PlayPiece(BGMNode node);
  void StopBGM();
  void SetBGMMute(bool bMute);

  // `onEnd` comes after the clip's length in game time. A limit of n lets n + 1 copies of the clip play; below 1 there
  // is none. A sound that is refused, or muted, gives no player and never calls `onEnd`.
  engine::Ref<engine::AudioPlayer> PlaySE(AudioType type, const std::string& clipName, engine::Vector3 pos = {},
                                          engine::Callback<> onEnd = nullptr, int maxParallelismCount = -1);
  // The play's `onEnd` is not called. The player returns to the pool that it came from, whatever `type` says.
  void StopSE(AudioType type, engine::Ref<engine::AudioPlayer> audioSource);
  // Frees a busy player, then calls `onEnd`.
  void SEEndAction(AudioType type, engine::Ref<engine::AudioPlayer> audioSource, engine::Callback<> onEnd);

  // One of a sound's clips, drawn apart from the numbers that a battle draws. Throws std::out_of_range without any.
  const std::string& DrawClip(const std::vector<std::string>& clipNames) {
    return clipNames.at(draws_.Range(0, static_cast<int>(clipNames.size())));
  }

  // The mixer's levels in decibels.
  float maindB() const { return maindB_; }
  float bgmdB() const { return bgmdB_; }
  float sedB() const { return sedB_; }
  void SetMaindB(float v);
  void SetBGMdB(float v);
  void SetSEdB(float v);
  // From a volume of 0 to 1: -80 to 20 dB for the main level, and -48 to 0 dB for the other two.
  void SetMaindBEx(float v);
  void SetBGMdBEx(float v);
  void SetSEdBEx(float v);

  // The clips in use. They are forgotten with each new room and at the battle's end.
  const engine::Dictionary<std::string, AudioRes>& MapNameToAudioData() const { return clips_; }
  void Clear() { clips_.Clear(); }
  // Loads all labelled clips at once.
  void InitAudioResData();

 protected:
  void OnWake() override;

 private:
  struct RunningSound {
    AudioType Type;
    std::string ClipName;
    engine::RoutineHandle End;
  };

  void ReadNodes(const AudioNodeConfig& config);
  engine::Ref<engine::AudioPlayer> MakePlayer(AudioType type);
  engine::Ref<engine::AudioPlayer> TakePlayer(AudioType type);
  engine::Ref<engine::AudioClip> FindClip(const std::string& name);
  void StartMusic(engine::Ref<engine::AudioClip> clip);
  void SetLevel(std::string_view parameter, float decibels);
  void OnEnterRoom(const EnterRoomEvent&);
  void OnBattleClear(const BattleClearEvent&);
  void Park(engine::Ref<engine::AudioPlayer> player, AudioType type);

  engine::Ref<engine::AudioMixer> mixer_;
  float maindB_ = 0, bgmdB_ = 0, sedB_ = 0;
  engine::Dictionary<BGMNode, AudioBGMData> pieces_;
  engine::Dictionary<SENode, AudioSEData> sounds_;
  engine::Dictionary<std::string, AudioRes> clips_;

  engine::Ref<engine::AudioPlayer> bgmPlayer_;
  engine::Tween bgmFade_;
  engine::Dictionary<AudioType, std::deque<engine::Ref<engine::AudioPlayer>>> idle_;
  engine::Dictionary<engine::Ref<engine::AudioPlayer>, RunningSound> running_;
  engine::Dictionary<std::string, int> copiesPlaying_;
  engine::RandomSource draws_{uint64_t{1}};
  bool keepsCrowd_ = true;  // until a battle is over, which may have needed many players at once

  DESCRIBED(AudioSystem)
};
