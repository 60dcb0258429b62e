#pragma once
#include <functional>

#include "engine/assets/Asset.h"

namespace engine {

struct Samples {
  int Channels = 1;  // one or two, interleaved
  int Rate = 44100;
  std::vector<int16_t> Values;

  // From -1..1; what lies beyond is clipped.
  static int16_t Quantize(float value);
};

// A sound: a ".wav", ".ogg" or ".mp3" file, or one that is written as text (ToneClip, SongClip).
class AudioClip : public Asset {
 public:
  using Decoder = std::function<Samples()>;

  // In seconds.
  virtual float Length() const = 0;
  // Makes the samples, on any thread, and also when the clip is gone. It takes time; only a device that is to play the
  // clip asks for it.
  virtual Decoder GetDecoder() const = 0;

  DESCRIBED(AudioClip)
};

}  // namespace engine
