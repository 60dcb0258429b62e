#pragma once
#include "engine/base/Dictionary.h"
#include "engine/render/textures/Texture.h"

namespace engine {

// A picture in one line. "Icon_Buff_Crit.png.asset":
//
//   {Class: GlyphIcon, Glyph: crosshairs, Color: Main, Plate: true}
class GlyphIcon : public Texture {
 public:
  std::string Glyph;
  Ref<Texture> Art;  // in the glyph's place: a painted texture, whose figures are tinted
  engine::Color Color = engine::Color::White;
  bool Plate = false;  // none for an icon that is shown in a frame
  std::string Badge;   // a small second glyph in the corner

  GlyphIcon();
  void OnLoaded() override;

 private:
  void AddPlate();
  void AddMotif(float share);
  void AddBadge();

  DESCRIBED(GlyphIcon)
};

// Every glyph of the icon font as a white sprite: "Glyphs.asset#sword".
class GlyphSet : public Asset {
 public:
  int Size = 96;  // pixels

  Ref<Object> Part(std::string_view name, const TypeInfo& type) override;

 protected:
  void OnDestroy() override;

 private:
  Dictionary<std::string, Ref<Texture>> drawn_;

  DESCRIBED(GlyphSet)
};

}  // namespace engine
