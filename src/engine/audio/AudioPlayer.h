#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/scene/Component.h"

namespace engine {

class AudioListener;

// Plays its clip, and any number of one-shots over it. The settings act on what is playing. Disabling stops it all, and
// a copy of a player has its settings but none of its sounds.
class AudioPlayer : public Component {
 public:
  Ref<AudioClip> Clip;  // what the next Play plays
  Ref<AudioMixerGroup> Output;
  bool PlayOnEnable = true;
  bool Loop = false;  // not for one-shots
  bool Mute = false;
  float Volume = 1;  // 0 to 1
  float Pitch = 1;   // also the speed
  // Heard from where the object is: in full up to MinDistance, then falling with the distance until MaxDistance.
  bool Spatial = false;
  float MinDistance = 1, MaxDistance = 500;

  // From the start; without a clip, nothing. A player that is not active and enabled gives a warning instead.
  void Play();
  void PlayOneShot(Ref<AudioClip> clip, float volume = 1);
  // These three act on the one-shots too.
  void Stop();
  void Pause() { paused_ = true; }
  void Resume();
  bool IsPlaying() const { return !paused_ && !voices_.empty(); }

  // Seconds into the clip that Play started; 0 when it has stopped.
  float Time() const;
  void SetTime(float seconds);

  // The sound service's side; see Audio.h.
  static void AdvanceAll();
  static std::vector<Sound> AllSounds(const Ref<AudioListener>& listener);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Voice {
    Ref<AudioClip> Clip;
    float Volume;
    bool IsOneShot;
    int64_t Id = 0;
    int StartFrame = 0;
    float StartTime = 0;
    double Time = 0;

    void StartAt(double seconds);
  };

  void Start(Voice voice);
  void Advance();
  float Speed() const;
  // What all its sounds share.
  Sound HeardBy(const Ref<AudioListener>& listener);

  std::vector<Voice> voices_;
  bool paused_ = false;

  DESCRIBED(AudioPlayer)
};

}  // namespace engine
