#pragma once
#include "engine/base/math/Color.h"
#include "engine/render/textures/Sprite.h"
#include "framework/game/config/NumberFontData.h"

struct DigitFont {
  NumberFontType Type = NumberFontType::White;
  engine::Color Color = engine::Color::White;
  std::string Sign = "-";

  DESCRIBED(DigitFont)
};

// The atlas that NumberFontData reads, painted from the text font with a dark rim. Each font is one sheet, so that its
// numbers are drawn in one call.
class DigitAtlas : public engine::SpriteAtlas {
 public:
  std::vector<DigitFont> Fonts;

  void OnLoaded() override;

 protected:
  void OnDestroy() override;

 private:
  void AddSheet(const DigitFont& font);

  DESCRIBED(DigitAtlas)
};
