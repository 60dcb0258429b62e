#pragma once
#include "engine/video/VideoClip.h"

namespace engine {

class Texture;

// A film that is written as text, in a file such as "Opening.mp4.asset":
//
//   Class: FrameSequence
//   FrameRate: 2
//   Frames: [Opening/One.png, Opening/Two.png, {Width: 90, Height: 160, Paint: [{Color: black}]}]
class FrameSequence : public VideoClip {
 public:
  std::vector<Ref<Texture>> Frames;  // the first gives the size
  float FrameRate = 30;

  VideoFormat GetFormat() const override;
  std::unique_ptr<VideoDecoder> Open() const override;

  DESCRIBED(FrameSequence)
};

}  // namespace engine
