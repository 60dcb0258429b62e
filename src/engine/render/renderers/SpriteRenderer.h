#pragma once
#include "engine/base/math/Color.h"
#include "engine/render/renderers/Renderer.h"

namespace engine {

class Sprite;

// Simple has the sprite's own size. The others fill the renderer's Size and keep the border: they stretch or repeat
// what lies inside it.
DESCRIBED_ENUM(SpriteDrawMode, Simple, Sliced, Tiled);

// Draws a sprite in its object's xy plane.
class SpriteRenderer : public Renderer {
 public:
  Ref<engine::Sprite> Sprite;
  engine::Color Color = engine::Color::White;
  SpriteDrawMode DrawMode = SpriteDrawMode::Simple;
  Vector2 Size = Vector2::One;
  bool FlipX = false;
  bool FlipY = false;

  Bounds WorldBounds() const override;
  void Draw(DrawQueue& queue) override;

 protected:
  std::string_view DefaultShader() const override { return "Sprite"; }

 private:
  Rect LocalArea() const;
  Matrix4 Pose() const;

  DESCRIBED(SpriteRenderer)
};

}  // namespace engine
