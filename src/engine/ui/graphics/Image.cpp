#include "engine/ui/graphics/Image.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/ComponentChecks.h"

namespace engine {
namespace {

constexpr float ReferencePixelsPerUnit = 100;

struct Quad {
  Rect Area, Uv;
  Color Tint;

  // `share` runs from (0, 0) at the bottom left to (1, 1).
  Vertex At(Vector2 share) const {
    const Vector2 place = Area.Min() + Scale(Area.Size(), share);
    return {{place.x, place.y, 0}, Uv.Min() + Scale(Uv.Size(), share), Tint};
  }
};

void AddSlices(Triangles& triangles, const Quad& quad, const Sprite& sprite) {
  const Vector4 border = sprite.Border * (ReferencePixelsPerUnit / sprite.PixelsPerUnit);
  // Borders that do not fit shrink.
  const auto cuts = [](float start, float length, float before, float after) {
    const float fit = before + after > length ? length / (before + after) : 1;
    return std::array{start, start + before * fit, start + length - after * fit, start + length};
  };
  const Rect inner = sprite.InnerUv();
  const auto x = cuts(quad.Area.x, quad.Area.Width, border.x, border.z);
  const auto y = cuts(quad.Area.y, quad.Area.Height, border.y, border.w);
  const std::array u{quad.Uv.x, inner.x, inner.Max().x, quad.Uv.Max().x};
  const std::array v{quad.Uv.y, inner.y, inner.Max().y, quad.Uv.Max().y};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const auto cell = [&](const auto& xs, const auto& ys) {
        return Rect{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
      };
      if (const Rect area = cell(x, y); area.Width > 0 && area.Height > 0)
        triangles.AddRect(area, cell(u, v), quad.Tint);
    }
  }
}

void AddBar(Triangles& triangles, const Quad& quad, Edge origin, float amount) {
  const Vector2 min{origin == Edge::Right ? 1 - amount : 0, origin == Edge::Top ? 1 - amount : 0};
  const Vector2 max{origin == Edge::Left ? amount : 1, origin == Edge::Bottom ? amount : 1};
  triangles.AddQuad(quad.At(min), quad.At({min.x, max.y}), quad.At(max), quad.At({max.x, min.y}));
}

// A fan from the middle to the rim, with a point at each corner and each edge's middle that it passes.
void AddSector(Triangles& triangles, const Quad& quad, Edge origin, bool clockwise, float amount) {
  const auto rimAt = [&](float turns) {
    const float angle = (0.5f - int(origin) * 0.25f + (clockwise ? -turns : turns)) * 2 * Pi;
    const Vector2 ray{std::cos(angle), std::sin(angle)};
    return quad.At(Vector2{0.5f, 0.5f} + ray * (0.5f / std::max(std::abs(ray.x), std::abs(ray.y))));
  };
  const auto middle = static_cast<uint32_t>(triangles.Vertices.size());
  triangles.Vertices.insert(triangles.Vertices.end(), {quad.At({0.5f, 0.5f}), rimAt(0)});
  for (uint32_t eighth = 0; eighth < amount * 8; ++eighth) {
    triangles.Vertices.push_back(rimAt(std::min((eighth + 1) / 8.0f, amount)));
    triangles.Indices.insert(triangles.Indices.end(), {middle, middle + eighth + 1, middle + eighth + 2});
  }
}

Rect FitInto(Rect area, Vector2 size, Vector2 pivot) {
  size *= std::min(area.Width / size.x, area.Height / size.y);
  const Vector2 min = area.Min() + Scale(area.Size() - size, pivot);
  return {min.x, min.y, size.x, size.y};
}

}  // namespace

void Image::ChangeSprite(Ref<Sprite>& field, Ref<Sprite> sprite) {
  if (std::exchange(field, sprite) == sprite) return;
  MarkShapeChanged();
  MarkLayoutDirty();
}

void Image::SetFillAmount(float amount) {
  if (Accepts(*this, !std::isnan(amount), "fill")) ChangeShape(fillAmount_, amount);
}

Vector2 Image::NativeSize() const {
  const Ref<Sprite> sprite = ShownSprite();
  return sprite ? sprite->Size() * (ReferencePixelsPerUnit / sprite->PixelsPerUnit) : Vector2::Zero;
}

void Image::SetNativeSize() {
  if (ShownSprite()) GetRectTransform().SetSize(NativeSize());
}

void Image::OnWake() {
  Graphic::OnWake();
  SetFillAmount(std::exchange(fillAmount_, 1.0f));
}

void Image::Build(Shape& shape, float) {
  const Ref<Sprite> sprite = ShownSprite();
  const float amount = IsFilled() ? Clamp01(fillAmount_) : 1;
  Quad quad{GetRectTransform().GetRect(), sprite ? sprite->Uv() : Rect{0, 0, 1, 1}, GetColor()};
  if (kind_ == ImageKind::Empty || !(amount * quad.Area.Width * quad.Area.Height * quad.Tint.a > 0)) return;
  if (keepsAspect_ && sprite) quad.Area = FitInto(quad.Area, sprite->Size(), GetRectTransform().Pivot());

  Triangles& triangles = shape.With(sprite ? sprite->Texture : nullptr);
  if (kind_ == ImageKind::Sliced && sprite) return AddSlices(triangles, quad, *sprite);
  if (kind_ == ImageKind::Radial) return AddSector(triangles, quad, fillOrigin_, clockwise_, amount);
  AddBar(triangles, quad, fillOrigin_, amount);
}

DESCRIBE(Image) {
  using I = Image;
  type.Inherits<Graphic>()
      .Field<&I::sprite_, &I::SetSprite>("Sprite")
      .Field<&I::kind_, &I::SetKind>("Kind")
      .Field<&I::keepsAspect_, &I::SetKeepsAspect>("KeepsAspect")
      .Field<&I::fillAmount_, &I::SetFillAmount>("FillAmount")
      .Field<&I::fillOrigin_, &I::SetFillOrigin>("FillOrigin")
      .Field<&I::clockwise_, &I::SetFillsClockwise>("FillsClockwise")
      .Property<&I::OverrideSprite, &I::SetOverrideSprite>()
      .Properties<&I::ShownSprite, &I::NativeSize>()
      .Methods<&I::SetNativeSize, &I::SetFillAmount>();
}

}  // namespace engine
