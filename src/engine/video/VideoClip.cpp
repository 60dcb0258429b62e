#include "engine/video/VideoClip.h"

#include "engine/base/types/Describe.h"

namespace engine {

float VideoClip::Length() const {
  const VideoFormat format = GetFormat();
  return format.FrameRate > 0 ? static_cast<float>(format.FrameCount) / format.FrameRate : 0;
}

DESCRIBE(VideoClip) {
  using C = VideoClip;
  type.Inherits<Asset>().Fields<&C::Sound>().Properties<&C::Width, &C::Height, &C::FrameCount, &C::Length>();
}

}  // namespace engine
