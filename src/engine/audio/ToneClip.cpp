#include "engine/audio/ToneClip.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr float LongestTone = 60;

bool IsPlayable(const Tone& tone) {
  return tone.Duration >= 0 && tone.Duration <= LongestTone && tone.Frequency >= 0 && tone.SlideTo >= 0 &&
         std::isfinite(tone.Frequency + tone.SlideTo + tone.Volume);
}

Samples PlayInTurn(const std::vector<Tone>& tones, Waveform wave, float decay) {
  Samples samples;
  std::vector<float> mix;
  size_t start = 0;
  for (const Tone& tone : tones) {
    if (!IsPlayable(tone)) continue;
    const std::vector<float> sound = tone.Play(wave, decay, samples.Rate);
    const size_t end = start + RoundHalfUp(tone.Duration * static_cast<float>(samples.Rate));
    mix.resize(std::max(end, start + sound.size()));
    std::transform(sound.begin(), sound.end(), mix.begin() + start, mix.begin() + start, std::plus());
    start = end;
  }
  samples.Values.resize(mix.size());
  std::ranges::transform(mix, samples.Values.begin(), &Samples::Quantize);
  return samples;
}

}  // namespace

float ToneClip::Length() const {
  float length = 0;
  for (const Tone& tone : Tones) length += IsPlayable(tone) ? tone.Duration : 0;
  return length;
}

AudioClip::Decoder ToneClip::GetDecoder() const {
  return [tones = Tones, wave = Wave, decay = Decay] { return PlayInTurn(tones, wave, decay); };
}

void ToneClip::OnLoaded() {
  if (std::ranges::all_of(Tones, IsPlayable)) return;
  Log::Error("The sound \"{0}\" has a tone below 0 Hz or outside 0 to {1} s; it is left out", Name, LongestTone);
}

DESCRIBE(ToneClip) { type.Inherits<AudioClip>().Fields<&ToneClip::Tones, &ToneClip::Wave, &ToneClip::Decay>(); }

}  // namespace engine
