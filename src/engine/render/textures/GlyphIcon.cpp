#include "engine/render/textures/GlyphIcon.h"

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr int UsualSide = 160;
constexpr Color Shade{0.03f, 0.05f, 0.1f};

}  // namespace

GlyphIcon::GlyphIcon() { Resize(UsualSide, UsualSide); }

void GlyphIcon::OnLoaded() {
  Texture::OnLoaded();
  Paint.clear();
  if (Plate) AddPlate();
  AddMotif(Plate ? 0.7f : 1);
  if (!Badge.empty()) AddBadge();
}

void GlyphIcon::AddPlate() {
  const float radius = Height() * 0.13f;
  Paint.push_back({.Color = Lerp(Shade, Color, 0.12f),
                   .Gradient = FigureGradient::Upwards,
                   .To = Lerp(Shade, Color, 0.36f),
                   .Radius = radius});
  Paint.push_back({.Color = Lerp(Shade, Color, 0.8f), .Radius = radius, .Stroke = Height() / 48.0f});
}

// In a square in the middle, which takes that share of the height.
void GlyphIcon::AddMotif(float share) {
  const Vector2 size{share * Height() / Width(), share}, corner = (Vector2::One - size) / 2;
  const engine::Color light = Lerp(Color, engine::Color::White, 0.6f);
  const Figure glyph{.Shape = FigureShape::Glyph, .Glyph = Glyph};
  for (Figure figure : Art ? Art->Paint : std::vector{glyph}) {
    const Vector2 least = corner + Scale(figure.Area.Min(), size), extent = Scale(figure.Area.Size(), size);
    figure.Area = {least.x, least.y, extent.x, extent.y};
    figure.Radius *= Art ? share * Height() / Art->Height() : 1;
    figure.Gradient = FigureGradient::Upwards;
    figure.To = figure.Color * light;
    figure.Color = figure.Color * Color;
    Paint.push_back(figure);
  }
}

void GlyphIcon::AddBadge() {
  const auto inCorner = [&](float share) {
    const float aspect = static_cast<float>(Height()) / Width();
    return Rect{1 - (0.23f + share / 2) * aspect, 0.77f - share / 2, share * aspect, share};
  };
  Paint.push_back({.Shape = FigureShape::Ellipse, .Color = Shade, .Area = inCorner(0.42f)});
  Paint.push_back({.Shape = FigureShape::Glyph, .Area = inCorner(0.28f), .Glyph = Badge});
}

Ref<Object> GlyphSet::Part(std::string_view name, const TypeInfo& type) {
  if (name.empty()) return nullptr;
  Ref<Texture>& texture = drawn_[std::string(name)];
  if (!texture) {
    texture = New<Texture>();
    texture->Name = name;
    texture->Resize(Size, Size);
    texture->Paint = {{.Shape = FigureShape::Glyph, .Glyph = std::string(name)}};
  }
  return texture->GetType().Is(type) ? Ref<Object>(texture) : texture->Part({}, type);
}

void GlyphSet::OnDestroy() {
  for (const auto& [name, texture] : drawn_) {
    if (texture) texture->Destroy();
  }
}

DESCRIBE(GlyphIcon) {
  using G = GlyphIcon;
  type.Inherits<Texture>().Fields<&G::Glyph, &G::Art, &G::Color, &G::Plate, &G::Badge>();
}

DESCRIBE(GlyphSet) { type.Inherits<Asset>().Fields<&GlyphSet::Size>(); }

}  // namespace engine
