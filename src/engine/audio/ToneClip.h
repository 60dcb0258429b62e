#pragma once
#include "engine/audio/AudioClip.h"

namespace engine {

DESCRIBED_ENUM(Waveform, Sine, Triangle, Square, Noise);

struct Tone {
  float Frequency = 440;  // 0 is a rest
  float Duration = 0.1f;
  float Volume = 0.5f;
  float SlideTo = 0;  // the frequency at its end; 0 holds it

  DESCRIBED(Tone)
};

// A sound that is written as text, in a file such as "SSE_Click.wav.asset":
//
//   Class: ToneClip
//   Wave: Square
//   Tones: [[660, 0.05], [0, 0.02], [880, 0.2, 0.4, 440]]
class ToneClip : public AudioClip {
 public:
  std::vector<Tone> Tones;  // one after another
  Waveform Wave = Waveform::Sine;
  float Decay = 0.5f;  // the share of its volume that a tone loses while it lasts

  float Length() const override;
  Samples Decode() const override;
  void OnLoaded() override;

  DESCRIBED(ToneClip)
};

}  // namespace engine
