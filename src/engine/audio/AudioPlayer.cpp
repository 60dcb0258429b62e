#include "engine/audio/AudioPlayer.h"

#include "engine/audio/AudioListener.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/scene/Roster.h"

namespace engine {
namespace {

using Players = detail::Roster<AudioPlayer>;

int64_t lastSoundId = 0;

float SoundVolume(float volume) { return volume > 0 ? std::min(volume, 1.0f) : 0; }

}  // namespace

void AudioPlayer::Voice::StartAt(double seconds) {
  Id = ++lastSoundId;
  StartFrame = Time::FrameCount();
  StartTime = static_cast<float>(seconds);
  Time = seconds;
}

void AudioPlayer::Play() {
  std::erase_if(voices_, [](const Voice& voice) { return !voice.IsOneShot; });
  if (Clip) Start({Clip, 1, false});
}

void AudioPlayer::PlayOneShot(Ref<AudioClip> clip, float volume) {
  if (!clip) return Log::Warning("\"{0}\" was given no clip to play", Owner().Path());
  Start({clip, SoundVolume(volume), true});
}

void AudioPlayer::Start(Voice voice) {
  if (!IsSwitchedOn(*this)) return Log::Warning("The sound player \"{0}\" is disabled", Owner().Path());
  Resume();
  voices_.emplace_back(voice).StartAt(0);
}

void AudioPlayer::Stop() {
  voices_.clear();
  paused_ = false;
}

void AudioPlayer::Resume() {
  if (!std::exchange(paused_, false)) return;
  for (Voice& voice : voices_) voice.StartAt(voice.Time);
}

float AudioPlayer::Time() const {
  const auto main = std::ranges::find(voices_, false, &Voice::IsOneShot);
  return main == voices_.end() ? 0 : static_cast<float>(main->Time);
}

void AudioPlayer::SetTime(float seconds) {
  if (!Accepts(*this, std::isfinite(seconds), "time")) return;
  const auto main = std::ranges::find(voices_, false, &Voice::IsOneShot);
  if (main != voices_.end() && main->Clip) main->StartAt(Clamp(seconds, 0.0f, main->Clip->Length()));
}

float AudioPlayer::Speed() const { return Pitch > 0 ? std::min(Pitch, 10.0f) : 0; }

void AudioPlayer::Advance() {
  for (Voice& voice : voices_) {
    // A sound that began in this frame has not been heard yet.
    if (!voice.Clip || voice.StartFrame == Time::FrameCount()) continue;
    voice.Time += Time::RealDelta() * Speed();
    const double length = voice.Clip->Length();
    if (Loop && !voice.IsOneShot && length > 0) {
      voice.Time = std::fmod(voice.Time, length);
    } else if (voice.Time >= length - detail::GameClock::Tolerance) {
      voice.Clip = nullptr;
    }
  }
  std::erase_if(voices_, [](const Voice& voice) { return !voice.Clip; });
}

void AudioPlayer::AdvanceAll() {
  for (AudioPlayer* player : Players::All()) {
    if (player->IsPlaying()) player->Advance();
  }
}

Sound AudioPlayer::HeardBy(const Ref<AudioListener>& listener) {
  Sound sound{.Player = this, .Gain = Mute ? 0 : SoundVolume(Volume), .Pitch = Speed()};
  if (Output) sound.Gain *= Output->Gain();
  if (Spatial && listener) {
    const Transform& ears = listener->GetTransform();
    const Vector3 offset = ears.InverseTransformDirection(GetTransform().Position() - ears.Position());
    const float distance = std::min(offset.Magnitude(), MaxDistance);
    if (distance > MinDistance) sound.Gain *= SoundVolume(MinDistance / distance);
    sound.Direction = offset.Normalized();
  }
  return sound;
}

std::vector<Sound> AudioPlayer::AllSounds(const Ref<AudioListener>& listener) {
  std::vector<Sound> sounds;
  for (AudioPlayer* player : Players::All()) {
    if (!player->IsPlaying()) continue;
    const Sound shared = player->HeardBy(listener);
    for (const Voice& voice : player->voices_) {
      if (!voice.Clip) continue;
      Sound& sound = sounds.emplace_back(shared);
      sound.Id = voice.Id;
      sound.Clip = voice.Clip;
      sound.StartTime = voice.StartTime;
      sound.Time = static_cast<float>(voice.Time);
      sound.Gain *= voice.Volume;
      sound.Loop = player->Loop && !voice.IsOneShot;
    }
  }
  return sounds;
}

void AudioPlayer::OnEnable() {
  Players::Join(*this);
  if (PlayOnEnable) Play();
}

void AudioPlayer::OnDisable() {
  Players::Leave(*this);
  Stop();
}

DESCRIBE(AudioPlayer) {
  using P = AudioPlayer;
  type.Inherits<Component>()
      .Fields<&P::Clip, &P::Output, &P::PlayOnEnable, &P::Loop, &P::Mute, &P::Volume, &P::Pitch, &P::Spatial,
              &P::MinDistance, &P::MaxDistance>()
      .Properties<&P::IsPlaying>()
      .Property<&P::Time, &P::SetTime>()
      .Methods<&P::Play, &P::Stop, &P::Pause, &P::Resume>();
  type.Methods<&P::PlayOneShot>().Defaults({1.0f});
}

}  // namespace engine
