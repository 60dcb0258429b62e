#include "engine/render/text/Typeface.h"

#include <freetype/freetype.h>
#include <freetype/ftglyph.h>
#include <freetype/ftoutln.h>
#include <freetype/ftstroke.h>

namespace engine {
namespace {

constexpr int Subpixels = 64;

// A loaded glyph as pixels, grown by `stroke` all round.
class Rendering {
 public:
  Rendering(FT_Library library, FT_GlyphSlot slot, float stroke) {
    if (FT_Get_Glyph(slot, &glyph_)) return;
    if (FT_Stroker stroker; stroke > 0 && !FT_Stroker_New(library, &stroker)) {
      FT_Stroker_Set(stroker, RoundHalfUp(stroke * Subpixels), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
      FT_Glyph_StrokeBorder(&glyph_, stroker, false, true);
      FT_Stroker_Done(stroker);
    }
    FT_Glyph_To_Bitmap(&glyph_, FT_RENDER_MODE_NORMAL, nullptr, true);
  }
  ~Rendering() { FT_Done_Glyph(glyph_); }
  Rendering(const Rendering&) = delete;

  std::optional<GlyphImage> ToImage() const {
    if (!glyph_ || glyph_->format != FT_GLYPH_FORMAT_BITMAP) return std::nullopt;
    const auto& drawn = *reinterpret_cast<FT_BitmapGlyph>(glyph_);
    const int width = static_cast<int>(drawn.bitmap.width), height = static_cast<int>(drawn.bitmap.rows);
    if (std::max(width, height) > Picture::LongestSide) return std::nullopt;
    GlyphImage image{Picture(width, height), drawn.left, drawn.top - height};
    Picture::Pixel* pixel = image.Pixels.Data();
    for (int row = height - 1; row >= 0; --row) {
      for (int x = 0; x < width; ++x) *pixel++ = {255, 255, 255, drawn.bitmap.buffer[row * drawn.bitmap.pitch + x]};
    }
    return image;
  }

 private:
  FT_Glyph glyph_ = nullptr;
};

}  // namespace

Typeface::Typeface(std::string bytes) : bytes_(std::move(bytes)) {
  FT_Library library;
  if (FT_Init_FreeType(&library)) throw std::runtime_error("FreeType does not start");
  library_.reset(library, &FT_Done_FreeType);
  const auto* data = reinterpret_cast<const FT_Byte*>(bytes_.data());
  if (FT_New_Memory_Face(library, data, static_cast<FT_Long>(bytes_.size()), 0, &face_) || !FT_IS_SCALABLE(face_))
    throw std::runtime_error("the font cannot be decoded");
}

FontMetrics Typeface::Metrics() const {
  const float em = face_->units_per_EM;
  return {face_->ascender / em, -face_->descender / em, face_->height / em};
}

std::optional<float> Typeface::Advance(char32_t character) const {
  const FT_UInt index = FT_Get_Char_Index(face_, character);
  if (!index || FT_Load_Glyph(face_, index, FT_LOAD_NO_SCALE)) return std::nullopt;
  return static_cast<float>(face_->glyph->advance.x) / face_->units_per_EM;
}

std::optional<GlyphImage> Typeface::Draw(char32_t character, GlyphStyle style) {
  return DrawGlyph(FT_Get_Char_Index(face_, character), style);
}

std::optional<GlyphImage> Typeface::Draw(const std::string& name, GlyphStyle style) {
  return DrawGlyph(FT_Get_Name_Index(face_, name.c_str()), style);
}

std::optional<GlyphImage> Typeface::DrawGlyph(unsigned index, GlyphStyle style) {
  if (!index || FT_Set_Pixel_Sizes(face_, 0, style.Size) ||
      FT_Load_Glyph(face_, index, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING))
    return std::nullopt;
  if (style.Bold) FT_Outline_Embolden(&face_->glyph->outline, style.Size * Subpixels / 28);
  return Rendering(library_.get(), face_->glyph, style.Outline).ToImage();
}

}  // namespace engine
