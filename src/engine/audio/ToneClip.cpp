#include "engine/audio/ToneClip.h"

#include "engine/base/Log.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr float LongestTone = 60;
constexpr float EdgeSeconds = 0.004f;  // a tone that starts or stops at once clicks

bool IsPlayable(const Tone& tone) {
  return tone.Duration >= 0 && tone.Duration <= LongestTone && tone.Frequency >= 0 && tone.SlideTo >= 0 &&
         std::isfinite(tone.Frequency + tone.SlideTo + tone.Volume);
}

class Oscillator {
 public:
  explicit Oscillator(Waveform wave) : wave_(wave) {}

  float Next(float turns) {
    phase_ += turns;
    if (phase_ >= 1) noise_ = random_.Range(-1.0f, 1.0f);
    phase_ -= std::floor(phase_);
    switch (wave_) {
      case Waveform::Triangle:
        return 4 * std::abs(phase_ - 0.5f) - 1;
      case Waveform::Square:
        return phase_ < 0.5f ? 1 : -1;
      case Waveform::Noise:
        return noise_;
      default:
        return std::sin(phase_ * 2 * Pi);
    }
  }

 private:
  Waveform wave_;
  float phase_ = 0, noise_ = 0;
  RandomSource random_{uint64_t{1}};
};

}  // namespace

float ToneClip::Length() const {
  float length = 0;
  for (const Tone& tone : Tones) length += IsPlayable(tone) ? tone.Duration : 0;
  return length;
}

Samples ToneClip::Decode() const {
  Samples samples;
  const auto rate = static_cast<float>(samples.Rate);
  samples.Values.reserve(static_cast<size_t>(Length() * rate) + Tones.size());
  Oscillator oscillator(Wave);
  for (const Tone& tone : Tones) {
    const int count = IsPlayable(tone) ? RoundHalfUp(tone.Duration * rate) : 0;
    for (int i = 0; i < count; ++i) {
      const float time = static_cast<float>(i) / rate, progress = time / tone.Duration;
      const float frequency = tone.SlideTo > 0 ? Lerp(tone.Frequency, tone.SlideTo, progress) : tone.Frequency;
      const float envelope =
          Clamp01(std::min(time, tone.Duration - time) / EdgeSeconds) * Clamp01(1 - Decay * progress);
      const float value = frequency > 0 ? oscillator.Next(frequency / rate) : 0;
      samples.Values.push_back(Samples::Quantize(value * envelope * tone.Volume));
    }
  }
  return samples;
}

void ToneClip::OnLoaded() {
  if (std::ranges::all_of(Tones, IsPlayable)) return;
  Log::Error("The sound \"{0}\" has a tone below 0 Hz or outside 0 to {1} s; it is left out", Name, LongestTone);
}

DESCRIBE(Tone) { type.Fields<&Tone::Frequency, &Tone::Duration, &Tone::Volume, &Tone::SlideTo>(); }
DESCRIBE(ToneClip) { type.Inherits<AudioClip>().Fields<&ToneClip::Tones, &ToneClip::Wave, &ToneClip::Decay>(); }

}  // namespace engine
