#pragma once
#include "engine/assets/Asset.h"

namespace engine {

struct Samples {
  int Channels = 1;  // one or two, interleaved
  int Rate = 44100;
  std::vector<int16_t> Values;

  // From -1..1; what lies beyond is clipped.
  static int16_t Quantize(float value);
};

// A sound: a ".wav", ".ogg" or ".mp3" file, or a ToneClip.
class AudioClip : public Asset {
 public:
  // In seconds.
  virtual float Length() const = 0;
  // Takes time; it is asked for only when a device is to play the clip.
  virtual Samples Decode() const = 0;

  DESCRIBED(AudioClip)
};

}  // namespace engine
