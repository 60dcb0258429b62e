#pragma once
#include <memory>
#include <unordered_map>

#include "engine/assets/Asset.h"
#include "engine/base/math/Shapes.h"

namespace engine {

class Picture;
class Texture;
class Typeface;

// In pixels. The descent is the depth below the baseline, and above 0.
struct FontMetrics {
  float Ascent = 0;
  float Descent = 0;
  float LineHeight = 0;
};

// A character's picture: white, with its shape in the alpha.
struct Glyph {
  Rect Area;          // pixels from the pen on the baseline, y up
  Rect Uv;            // on its page
  Ref<Texture> Page;  // none for a blank
};

struct GlyphStyle {
  int Size = 16;  // pixels; 1 to 512
  bool Bold = false;
  // Pixels by which the shape grows all round. An outlined text is drawn twice: with this in the outline's colour, and
  // over that with 0. Both have the same pen positions.
  float Outline = 0;
};

// A .ttf, .otf or .ttc file. It needs no device. A character that it lacks shows as a box, and so do all when the file
// is missing or broken.
class Font : public Asset {
 public:
  // A font of the system that has Latin and Chinese characters.
  static Ref<Font> Default();
  // A font of the system whose glyphs are pictograms with names.
  static Ref<Font> Icons();
  // Throws std::runtime_error when the bytes are no font.
  static Ref<Font> FromBytes(std::string bytes);
  // Has the file of that name in one of the system's font folders.
  static Ref<Font> FromSystem(std::string_view fileName);

  Font();
  ~Font() override;

  // Both grow in proportion to the size, so a layout holds at any scale, and both draw nothing.
  FontMetrics Metrics(float size) const;
  float Advance(char32_t character, float size) const;

  // Ask at the size that the text has on the screen, and only for what is shown.
  Glyph GetGlyph(char32_t character, GlyphStyle style);
  // The glyph of that name, in the middle of a square of that size. An unknown name is reported, and gives nothing.
  Picture DrawNamed(const std::string& name, int size);
  // One line in bold, as high as the size and as wide as it needs.
  Picture DrawLine(const std::string& text, int size);
  // Glyphs stay valid until this number changes. That happens at the start of a frame, when too many have piled up.
  static int Generation();

 private:
  std::unique_ptr<Typeface> face_;  // none: boxes
  mutable std::unordered_map<char32_t, float> advances_;
  std::unordered_map<uint64_t, Glyph> glyphs_;
  int generation_ = 0;

  DESCRIBED(Font)
};

}  // namespace engine
