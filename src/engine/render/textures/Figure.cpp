#include "engine/render/textures/Figure.h"

#include "engine/base/types/Describe.h"
#include "engine/render/text/Font.h"
#include "engine/render/textures/Picture.h"

namespace engine {
namespace {

constexpr float HueRim = 8;  // pixels

float DistanceToPolygon(const std::vector<Vector2>& corners, Vector2 point, Vector2 half) {
  const auto corner = [&](size_t i) { return Scale(corners[i % corners.size()] * 2 - Vector2::One, half); };
  float nearest = INFINITY;
  bool isInside = false;
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vector2 start = corner(i), side = corner(i + 1) - start, way = point - start;
    const Vector2 across = way - side * Clamp01(Dot(way, side) / std::max(Dot(side, side), 1e-6f));
    nearest = std::min(nearest, Dot(across, across));
    if ((way.y < 0) != (way.y < side.y) && way.x < side.x * way.y / side.y) isInside = !isInside;
  }
  return std::sqrt(nearest) * (isInside ? -1 : 1);
}

// From a point, relative to the figure's centre, to its edge: below 0 inside.
float DistanceToEdge(const Figure& figure, Vector2 point, Vector2 half) {
  const Vector2 folded{std::abs(point.x), std::abs(point.y)};
  switch (figure.Shape) {
    case FigureShape::Ellipse: {
      const Vector2 unit{point.x / half.x, point.y / half.y};
      const float slope = Vector2{unit.x / half.x, unit.y / half.y}.Magnitude();
      return slope > 0 ? unit.Magnitude() * (unit.Magnitude() - 1) / slope : -std::min(half.x, half.y);
    }
    case FigureShape::Diamond:
      return Dot(folded - Vector2{half.x, 0}, Vector2{half.y, half.x}.Normalized());
    case FigureShape::Triangle:
      return std::max(-half.y - point.y,
                      Dot(Vector2{folded.x, point.y - half.y}, Vector2{2 * half.y, half.x}.Normalized()));
    case FigureShape::Polygon:
      return DistanceToPolygon(figure.Points, point, half);
    case FigureShape::Checker: {
      const Vector2 cell = (point + half) / std::max(figure.Radius, 1.0f);
      const bool isGap = (FloorToInt(cell.x) ^ FloorToInt(cell.y)) & 1;
      return isGap ? 1 : std::max(folded.x - half.x, folded.y - half.y);
    }
    default: {
      const float radius = Clamp(figure.Radius, 0.0f, std::min(half.x, half.y));
      const Vector2 beyond = folded - half + Vector2::One * radius;
      return Vector2{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)}.Magnitude() +
             std::min(std::max(beyond.x, beyond.y), 0.0f) - radius;
    }
  }
}

float ShapeCover(const Figure& figure, Vector2 point, Vector2 half) {
  const float inside = 0.5f - DistanceToEdge(figure, point, half);
  const float hollow = figure.Stroke > 0 ? Clamp01(inside - figure.Stroke) : 0;
  return Clamp01(inside) * (1 - hollow);
}

Picture GlyphPicture(const Figure& figure, Vector2 half) {
  if (figure.Shape == FigureShape::Text) return Font::Default()->DrawLine(figure.Glyph, RoundHalfUp(2 * half.y));
  return Font::Icons()->DrawNamed(figure.Glyph, RoundHalfUp(2 * std::min(half.x, half.y)));
}

float GlyphCover(const Picture& glyph, Vector2 point) {
  return glyph.At(FloorToInt(point.x + glyph.Width() / 2.0f), FloorToInt(point.y + glyph.Height() / 2.0f)).a;
}

// From the centre, along the figure's own axes: all that it can cover, and a rim that takes its hue.
Rect ReachOf(const Figure& figure, Vector2 half) {
  Vector2 least = half * -1, most = half;
  if (figure.Shape == FigureShape::Polygon) std::swap(least, most);
  for (const Vector2 share : figure.Points) {
    const Vector2 corner = Scale(share * 2 - Vector2::One, half);
    least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
    most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
  }
  return {least.x - HueRim, least.y - HueRim, most.x - least.x + 2 * HueRim, most.y - least.y + 2 * HueRim};
}

// `unit` runs from -1 to 1 across the figure.
Color ColorAt(const Figure& figure, Vector2 unit) {
  if (figure.Gradient == FigureGradient::Flat) return figure.Color;
  const float along = figure.Gradient == FigureGradient::Outwards  ? unit.Magnitude()
                      : figure.Gradient == FigureGradient::Upwards ? (unit.y + 1) / 2
                                                                   : (unit.x + 1) / 2;
  // Fading out keeps the hue.
  return Lerp(figure.Color, figure.To.a == 0 ? figure.Color.WithAlpha(0) : figure.To, along);
}

// Where nothing covers, the coat's hue stays, so that filtering brings no dark seam.
Color Over(Color coat, Color ground) {
  const float alpha = coat.a + ground.a * (1 - coat.a);
  return alpha > 0 ? Lerp(ground, coat, coat.a / alpha).WithAlpha(alpha) : coat;
}

}  // namespace

void Figure::PaintOn(Picture& picture) const {
  const Vector2 size{static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
  const Vector2 center = Scale(Area.Center(), size), half = Scale(Area.Size(), size) / 2;
  if (!(half.x > 0 && half.y > 0)) return;
  const Vector2 right{std::cos(Angle * DegreesToRadians), -std::sin(Angle * DegreesToRadians)};
  const bool isGlyph = Shape == FigureShape::Glyph || Shape == FigureShape::Text;
  const Picture glyph = isGlyph ? GlyphPicture(*this, half) : Picture();
  const Rect reach = ReachOf(*this, half);
  // However it is turned, it stays within this of its centre.
  const float radius = reach.Center().Magnitude() + reach.Size().Magnitude() / 2 + 1;
  const auto within = [](float pixel, float limit) { return FloorToInt(Clamp(pixel, 0.0f, limit)); };
  const int left = within(center.x - radius, size.x), rightEnd = within(center.x + radius, size.x);
  for (int y = within(center.y - radius, size.y), top = within(center.y + radius, size.y); y < top; ++y) {
    for (int x = left; x < rightEnd; ++x) {
      const Vector2 offset = Vector2{x + 0.5f, y + 0.5f} - center;
      const Vector2 point{Dot(offset, right), Dot(offset, Vector2{-right.y, right.x})};
      if (!reach.Contains(point)) continue;
      const float cover = isGlyph ? GlyphCover(glyph, point) : ShapeCover(*this, point, half);
      if (cover == 0 && picture.Data()[y * picture.Width() + x].a > 0) continue;
      const engine::Color coat = ColorAt(*this, {point.x / half.x, point.y / half.y});
      picture.Set(x, y, Over(coat.WithAlpha(Clamp01(coat.a) * cover), picture.At(x, y)));
    }
  }
}

DESCRIBE(Figure) {
  type.Fields<&Figure::Shape, &Figure::Color, &Figure::Gradient, &Figure::To, &Figure::Area, &Figure::Angle,
              &Figure::Radius, &Figure::Stroke, &Figure::Points, &Figure::Glyph>();
}

}  // namespace engine
