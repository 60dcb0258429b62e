/*
 * Draws a texture as one colored rectangle, and can size the rect to the pixels of the part that
 * is shown.
 */
#include "engine/ui/graphics/RawImage.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Texture.h"

namespace engine {

void RawImage::SetNativeSize() {
  if (!texture_) return;
  // A negative UV extent counts by its length: a width of -0.5 on 200 pixels gives 100.
  GetRectTransform().SetSize({texture_->Width() * std::abs(uv_.Width), texture_->Height() * std::abs(uv_.Height)});
}

void RawImage::Build(Shape& shape, float) {
  shape.With(texture_).AddRect(GetRectTransform().GetRect(), uv_, GetColor());
}

DESCRIBE(RawImage) {
  using R = RawImage;
  type.Inherits<Graphic>()
      .Field<&R::texture_, &R::SetTexture>("Texture")
      .Field<&R::uv_, &R::SetUv>("Uv")
      .Methods<&R::SetNativeSize>();
}

}  // namespace engine
