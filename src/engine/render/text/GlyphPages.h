#pragma once
#include "engine/render/text/Font.h"
#include "engine/render/textures/Texture.h"

namespace engine {

struct GlyphImage {
  Picture Pixels;
  int Left = 0, Bottom = 0;  // from the pen
};

// The textures that hold the glyphs of all fonts. A glyph never moves; when there are too many pages, all are dropped.
namespace GlyphPages {

Glyph Place(const GlyphImage& image);
// How often they were dropped.
int Generation();

}  // namespace GlyphPages
}  // namespace engine
