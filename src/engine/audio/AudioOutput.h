#pragma once
#include <span>

#include "engine/base/Ref.h"
#include "engine/base/math/Vector.h"

namespace engine {

class AudioClip;
class AudioPlayer;

// One clip as it is heard at this moment.
struct Sound {
  int64_t Id = 0;  // a sound that jumps to another time gets a new one
  Ref<AudioClip> Clip;
  Ref<AudioPlayer> Player;
  float StartTime = 0;  // where in the clip this Id began
  float Time = 0;
  float Gain = 1;  // after volume, mute, mixer and distance
  float Pitch = 1;
  bool Loop = false;
  Vector3 Direction;  // in the listener's space; zero for a sound without a place
};

// What makes sounds audible. It only follows: what plays, and for how long, is the engine's knowledge.
class AudioOutput {
 public:
  virtual ~AudioOutput() = default;
  // Once a frame, everything that is to be heard from now on.
  virtual void Present(std::span<const Sound> sounds) = 0;
};

}  // namespace engine
