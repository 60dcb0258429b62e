#pragma once
#include "engine/render/text/GlyphPages.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace engine {

// A font file, opened with FreeType. Measures are for the size 1; a character that it lacks gives none.
class Typeface {
 public:
  // Throws std::runtime_error when the bytes are no scalable font.
  explicit Typeface(std::string bytes);

  FontMetrics Metrics() const;
  std::optional<float> Advance(char32_t character) const;
  std::optional<GlyphImage> Draw(char32_t character, GlyphStyle style);
  std::optional<GlyphImage> Draw(const std::string& name, GlyphStyle style);

 private:
  std::optional<GlyphImage> DrawGlyph(unsigned index, GlyphStyle style);

  std::string bytes_;
  std::shared_ptr<FT_LibraryRec_> library_;
  FT_FaceRec_* face_ = nullptr;  // ends with the library
};

}  // namespace engine
