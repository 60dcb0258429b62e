#pragma once
#include <vector>

#include "engine/base/types/Described.h"

namespace engine {

DESCRIBED_ENUM(Waveform, Sine, Triangle, Square, Noise, Saw);

// What written sounds are made of.
struct Tone {
  float Frequency = 440;  // 0 is a rest
  float Duration = 0.1f;
  float Volume = 0.5f;
  float SlideTo = 0;  // the frequency at its end; 0 holds it

  // Samples from -1 to 1. They go on after its duration for as long as it takes to fade out.
  std::vector<float> Play(Waveform wave, float decay, int rate) const;

  DESCRIBED(Tone)
};

}  // namespace engine
