#pragma once
#include "engine/ui/graphics/Graphic.h"

namespace engine {

// A texture as it is, such as a camera's target or a video's picture.
class RawImage : public Graphic {
 public:
  Ref<Texture> GetTexture() const { return texture_; }
  void SetTexture(Ref<Texture> texture) { ChangeShape(texture_, texture); }
  // The part of the texture that is shown.
  Rect Uv() const { return uv_; }
  void SetUv(Rect uv) { ChangeShape(uv_, uv); }

  // A unit for each pixel. Does nothing without a texture.
  void SetNativeSize();

 protected:
  void Build(Shape& shape, float pixelsPerUnit) override;

 private:
  Ref<Texture> texture_;
  Rect uv_{0, 0, 1, 1};

  DESCRIBED(RawImage)
};

}  // namespace engine
