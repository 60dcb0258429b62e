#include "framework/game/config/DigitAtlas.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Texture.h"

using namespace engine;

namespace {

constexpr int Cells = 11;  // the digits, then the sign
constexpr int CellWidth = 40, CellHeight = 64;
constexpr float TextHeight = 64, RimWidth = 4, Weight = 1;  // pixels
constexpr Color RimColor{0.02f, 0.03f, 0.07f};

// Paints the text that many times, on a circle around the cell's middle.
void AddAround(Texture& sheet, int cell, const std::string& text, Color color, float radius, int times) {
  for (int i = 0; i < times; ++i) {
    const float angle = 360 * DegreesToRadians * i / times;
    const float x = cell + std::round(radius * std::cos(angle)) / CellWidth;
    const float y = ((CellHeight - TextHeight) / 2 + std::round(radius * std::sin(angle))) / CellHeight;
    sheet.Paint.push_back({.Shape = FigureShape::Text,
                           .Color = color,
                           .Area = {x / Cells, y, 1.0f / Cells, TextHeight / CellHeight},
                           .Glyph = text});
  }
}

}  // namespace

void DigitAtlas::OnLoaded() {
  for (const DigitFont& font : Fonts) AddSheet(font);
  SpriteAtlas::OnLoaded();
}

void DigitAtlas::AddSheet(const DigitFont& font) {
  const Ref<Texture> sheet = New<Texture>();
  sheet->Resize(Cells * CellWidth, CellHeight);
  for (int cell = 0; cell < Cells; ++cell) {
    const bool isSign = cell == Cells - 1;
    const std::string text = isSign ? font.Sign : ToString(cell);
    AddAround(*sheet, cell, text, RimColor, RimWidth, 8);
    AddAround(*sheet, cell, text, font.Color, Weight, 4);
    const Rect area{static_cast<float>(cell * CellWidth), 0, CellWidth, CellHeight};
    Sprites.Set(isSign ? Format("{0}_sign", font.Type) : Format("_p_{0}_{1}", font.Type, cell),
                Sprite::Create(sheet, area));
  }
}

void DigitAtlas::OnDestroy() {
  for (const auto& [name, sprite] : Sprites) {
    if (sprite && sprite->Texture) sprite->Texture->Destroy();
    if (sprite) sprite->Destroy();
  }
}

DESCRIBE(DigitFont) { type.Fields<&DigitFont::Type, &DigitFont::Color, &DigitFont::Sign>(); }

DESCRIBE(DigitAtlas) { type.Inherits<SpriteAtlas>().Fields<&DigitAtlas::Fonts>(); }
