#include "engine/render/textures/Sprite.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Texture.h"

namespace engine {
namespace {

Vector2 SizeOf(Ref<Texture> texture) { return texture ? texture->Size() : Vector2{100, 100}; }

}  // namespace

Ref<Sprite> Sprite::Create(Ref<engine::Texture> texture, Rect area, Vector2 pivot) {
  const Ref<Sprite> sprite = New<Sprite>();
  sprite->Texture = texture;
  sprite->Area = area;
  sprite->Pivot = pivot;
  return sprite;
}

Vector2 Sprite::Size() const { return PixelArea().Size(); }

Rect Sprite::PixelArea() const {
  return Area.Width > 0 && Area.Height > 0 ? Area : Rect{0, 0, SizeOf(Texture).x, SizeOf(Texture).y};
}

Rect Sprite::UvInside(Vector4 border) const {
  const Rect area = PixelArea();
  const Vector2 whole = SizeOf(Texture);
  return {(area.x + border.x) / whole.x, (area.y + border.y) / whole.y, (area.Width - border.x - border.z) / whole.x,
          (area.Height - border.y - border.w) / whole.y};
}

void Sprite::OnLoaded() {
  if (PixelsPerUnit > 0) return;
  Log::Error("The sprite \"{0}\" cannot have {1} pixels per unit", Name, std::exchange(PixelsPerUnit, 100.0f));
}

Ref<Object> Sprite::Part(std::string_view name, const TypeInfo& type) {
  return name.empty() && Texture && Texture->GetType().Is(type) ? Texture : nullptr;
}

void SpriteAtlas::OnLoaded() {
  for (const auto& [name, sprite] : Sprites) {
    if (sprite && sprite->Name.empty()) sprite->Name = name;
  }
}

Ref<Object> SpriteAtlas::Part(std::string_view name, const TypeInfo& type) {
  const Ref<Sprite> sprite = GetSprite(name);
  if (!sprite || sprite->GetType().Is(type)) return sprite;
  return sprite->Part({}, type);
}

DESCRIBE(Sprite) {
  type.Inherits<Asset>()
      .Fields<&Sprite::Texture, &Sprite::Area, &Sprite::Pivot, &Sprite::Border, &Sprite::PixelsPerUnit>()
      .Properties<&Sprite::Size, &Sprite::WorldSize>()
      .Methods<&Sprite::Create>()
      .Defaults({Rect{}, Vector2{0.5f, 0.5f}});
}

DESCRIBE(SpriteAtlas) { type.Inherits<Asset>().Fields<&SpriteAtlas::Sprites>().Methods<&SpriteAtlas::GetSprite>(); }

}  // namespace engine
