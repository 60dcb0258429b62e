#pragma once
#include "engine/render/textures/Texture.h"

namespace engine {

// The last two hold light beyond 1; PackedHdr has 11, 11 and 10 bits and no alpha.
DESCRIBED_ENUM(TargetFormat, Rgba32, Hdr, PackedHdr);

// A texture that cameras and blits draw into. Its pixels live on the device.
class RenderTexture : public Texture {
 public:
  TargetFormat Format = TargetFormat::Rgba32;
  bool HasDepth = true;
  int Samples = 1;  // for each pixel

  RenderTexture() { Filter = TextureFilter::Bilinear; }
  static Ref<RenderTexture> Create(int width, int height, TargetFormat format = TargetFormat::Rgba32,
                                   bool hasDepth = true, int samples = 1);

  // From a pool, showing whatever it was last used for; a side of 0 becomes 1. Those that a frame has had no use for
  // are destroyed.
  static Ref<RenderTexture> GetTemporary(int width, int height, TargetFormat format = TargetFormat::Rgba32,
                                         bool hasDepth = false, int samples = 1);
  // Takes none too.
  static void ReleaseTemporary(Ref<RenderTexture> texture);

  Picture Read() const override;

  DESCRIBED(RenderTexture)
};

}  // namespace engine
