#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/audio/Tone.h"

namespace engine {

// A sound that is written as text, in a file such as "SSE_Click.wav.asset". SongClip is the same for music.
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
  Decoder GetDecoder() const override;
  void OnLoaded() override;

  DESCRIBED(ToneClip)
};

}  // namespace engine
