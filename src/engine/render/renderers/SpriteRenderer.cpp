/*
 * Builds a sprite's rectangles in the object's local space, then moves their vertices into the
 * world. LocalArea and Pose serve both the bounds and the drawing, so the two agree. For the modes
 * with a border, Slice cuts each axis on its own, and Draw pairs the rows with the columns.
 */
#include "engine/render/renderers/SpriteRenderer.h"

#include "engine/base/types/Describe.h"
#include "engine/render/renderers/DrawQueue.h"
#include "engine/render/textures/Sprite.h"
#include "engine/render/textures/Texture.h"

namespace engine {
namespace {

constexpr float MostTiles = 256;  // along one axis; beyond that they grow

// A stretch along one axis.
struct Strip {
  float Start, Length, UvStart, UvLength;
};

// `low` and `high` are the borders and `native` the sprite's own length, in units.
std::vector<Strip> Slice(Strip whole, float low, float high, float native, bool tiled) {
  const float uvPerUnit = whole.UvLength / native;
  // Borders too long for the area shrink to fit: 1 + 1 in a length of 1 gives 0.5, and nothing is
  // left inside. Their share of the texture stays whole.
  const float squeeze = low + high > whole.Length ? whole.Length / (low + high) : 1;
  const float start = whole.Start + low * squeeze, inner = whole.Length - (low + high) * squeeze;
  const float uvStart = whole.UvStart + low * uvPerUnit, uvInner = whole.UvLength - (low + high) * uvPerUnit;

  std::vector<Strip> strips{{whole.Start, low * squeeze, whole.UvStart, low * uvPerUnit},
                            {start + inner, high * squeeze, uvStart + uvInner, high * uvPerUnit}};
  // A stretched inside is one tile. Length 9, borders 1 and 1 and native 4 leave 7 inside and
  // tiles of 2: three whole ones and one of 1, which takes half of the inner texture.
  const float tile = tiled ? std::max(native - low - high, inner / MostTiles) : inner;
  for (int i = 0; tile > 0 && i * tile < inner; ++i) {
    const float length = std::min(tile, inner - i * tile);
    strips.push_back({start + i * tile, length, uvStart, uvInner * length / tile});
  }
  // Borders of 0 leave empty strips; the test is written so that NaN goes too.
  std::erase_if(strips, [](const Strip& strip) { return !(strip.Length > 0); });
  return strips;
}

}  // namespace

Rect SpriteRenderer::LocalArea() const {
  if (!Sprite) return {};
  const Vector2 size = DrawMode == SpriteDrawMode::Simple ? Sprite->WorldSize() : Size;
  // The pivot is a share of the size: 0.5 of a width of 2 starts at -1.
  return {-size.x * Sprite->Pivot.x, -size.y * Sprite->Pivot.y, size.x, size.y};
}

Matrix4 SpriteRenderer::Pose() const {
  Matrix4 pose = GetTransform().LocalToWorld();
  // Negating an axis mirrors the sprite about its pivot, which lies at the local origin.
  if (FlipX) pose.Columns[0] = pose.Columns[0] * -1;
  if (FlipY) pose.Columns[1] = pose.Columns[1] * -1;
  return pose;
}

Bounds SpriteRenderer::WorldBounds() const {
  const Rect area = LocalArea();
  return ToWorld({{area.Center().x, area.Center().y}, {area.Width, area.Height}}, Pose());
}

void SpriteRenderer::Draw(DrawQueue& queue) {
  if (!Sprite) return;
  Triangles& triangles = queue.AddTriangles(MaterialAt(0), Sprite->Texture.Get());
  const Rect area = LocalArea(), uv = Sprite->Uv();
  if (DrawMode == SpriteDrawMode::Simple) {
    triangles.AddRect(area, uv, Color);
  } else {
    const bool tiled = DrawMode == SpriteDrawMode::Tiled;
    const Vector4 border = Sprite->Border * (1 / Sprite->PixelsPerUnit);
    const Vector2 native = Sprite->WorldSize();
    const auto columns = Slice({area.x, area.Width, uv.x, uv.Width}, border.x, border.z, native.x, tiled);
    for (const Strip& row : Slice({area.y, area.Height, uv.y, uv.Height}, border.y, border.w, native.y, tiled)) {
      for (const Strip& column : columns) {
        triangles.AddRect({column.Start, row.Start, column.Length, row.Length},
                          {column.UvStart, row.UvStart, column.UvLength, row.UvLength}, Color);
      }
    }
  }
  const Matrix4 pose = Pose();
  // This moves all the vertices of the batch, so the batch must hold this sprite alone.
  for (Vertex& vertex : triangles.Vertices) {
    vertex.Position = pose.MultiplyPoint(vertex.Position);
    vertex.Normal = pose.MultiplyVector(vertex.Normal);
  }
}

DESCRIBE(SpriteRenderer) {
  type.Inherits<Renderer>()
      .Fields<&SpriteRenderer::Sprite, &SpriteRenderer::Color, &SpriteRenderer::DrawMode, &SpriteRenderer::Size,
              &SpriteRenderer::FlipX, &SpriteRenderer::FlipY>();
}

}  // namespace engine
