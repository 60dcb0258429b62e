#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "engine/base/math/Shapes.h"

namespace engine {

class Texture;

// A rectangle of a texture. Without a texture it is plain white.
class Sprite : public Asset {
 public:
  Ref<engine::Texture> Texture;
  Rect Area;                  // pixels from the bottom left corner; an empty one means the whole texture
  Vector2 Pivot{0.5f, 0.5f};  // in fractions of the area
  Vector4 Border;             // pixels that slicing does not stretch: left, bottom, right, top
  float PixelsPerUnit = 100;

  static Ref<Sprite> Create(Ref<engine::Texture> texture, Rect area = {}, Vector2 pivot = {0.5f, 0.5f});

  // In pixels, and in world units.
  Vector2 Size() const;
  Vector2 WorldSize() const { return Size() / PixelsPerUnit; }
  // The area, and its part inside the border.
  Rect Uv() const { return UvInside({}); }
  Rect InnerUv() const { return UvInside(Border); }

  void OnLoaded() override;
  Ref<Object> Part(std::string_view name, const TypeInfo& type) override;

 private:
  Rect PixelArea() const;
  Rect UvInside(Vector4 border) const;

  DESCRIBED(Sprite)
};

// Sprites by name: "Icons.spriteatlas#gold" with "Icons.spriteatlas.asset":
//
//   Class: SpriteAtlas
//   Sprites:
//     gold: {Texture: {Width: 64, Height: 64, Paint: [{Shape: Ellipse, Color: yellow}]}}
//     gem: {Texture: Icons/Sheet.png, Area: [0, 0, 32, 32]}
//     key: Icons/Key.png
class SpriteAtlas : public Asset {
 public:
  Dictionary<std::string, Ref<Sprite>> Sprites;

  // None for an unknown name.
  Ref<Sprite> GetSprite(std::string_view name) const { return Sprites.ValueOr(std::string(name)); }

  void OnLoaded() override;
  Ref<Object> Part(std::string_view name, const TypeInfo& type) override;

  DESCRIBED(SpriteAtlas)
};

}  // namespace engine
