#include "engine/audio/Tone.h"

#include "engine/base/math/Scalar.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

// A tone that starts or stops at once clicks.
constexpr float AttackSeconds = 0.004f, ReleaseSeconds = 0.03f;

// Rounds off the jump that a wave makes at phase 0 from 1 to -1; high notes would be rough with it.
float JumpRounding(float phase, float turns) {
  if (phase < turns) return std::pow(1 - phase / turns, 2.0f);
  if (phase > 1 - turns) return -std::pow(1 - (1 - phase) / turns, 2.0f);
  return 0;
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
        return Saw(phase_, turns) - Saw(phase_ < 0.5f ? phase_ + 0.5f : phase_ - 0.5f, turns);
      case Waveform::Saw:
        return Saw(phase_, turns);
      case Waveform::Noise:
        return noise_;
      default:
        return std::sin(phase_ * 2 * Pi);
    }
  }

 private:
  static float Saw(float phase, float turns) { return 2 * phase - 1 + JumpRounding(phase, turns); }

  Waveform wave_;
  float phase_ = 0, noise_ = 0;
  RandomSource random_{uint64_t{1}};
};

}  // namespace

std::vector<float> Tone::Play(Waveform wave, float decay, int rate) const {
  const float perSecond = static_cast<float>(rate), end = Duration + ReleaseSeconds;
  std::vector<float> samples(Frequency > 0 && Duration > 0 ? RoundHalfUp(end * perSecond) : 0);
  Oscillator oscillator(wave);
  for (size_t i = 0; i < samples.size(); ++i) {
    const float time = static_cast<float>(i) / perSecond, progress = std::min(time / Duration, 1.0f);
    const float frequency = SlideTo > 0 ? Lerp(Frequency, SlideTo, progress) : Frequency;
    const float edges = Clamp01(time / AttackSeconds) * Clamp01((end - time) / ReleaseSeconds);
    // It loses most at first, like a string that is plucked.
    const float fading = Clamp01(1 - decay * progress * (2 - progress));
    samples[i] = oscillator.Next(frequency / perSecond) * edges * fading * Volume;
  }
  return samples;
}

DESCRIBE(Tone) { type.Fields<&Tone::Frequency, &Tone::Duration, &Tone::Volume, &Tone::SlideTo>(); }

}  // namespace engine
