#pragma once
#include <memory>

#include "engine/assets/Asset.h"

namespace engine {

class AudioClip;
class Picture;

// One player's way through one clip.
class VideoDecoder {
 public:
  virtual ~VideoDecoder() = default;
  // The picture of a frame, good until the next call. None while it is not there yet; throws when it never will be.
  virtual const Picture* Frame(int index) = 0;
};

struct VideoFormat {
  int Width = 0, Height = 0;
  int FrameCount = 0;
  float FrameRate = 0;
};

// A film: an ".mp4" file or a FrameSequence.
class VideoClip : public Asset {
 public:
  Ref<AudioClip> Sound;  // or none

  virtual VideoFormat GetFormat() const = 0;
  // Throws when it cannot be played. The decoder is not used after the clip is gone.
  virtual std::unique_ptr<VideoDecoder> Open() const = 0;

  int Width() const { return GetFormat().Width; }
  int Height() const { return GetFormat().Height; }
  int FrameCount() const { return GetFormat().FrameCount; }
  // In seconds.
  float Length() const;

  DESCRIBED(VideoClip)
};

}  // namespace engine
