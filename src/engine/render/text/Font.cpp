/*
 * Gives text its measures and pictures from a Typeface, or boxes where there is none or it lacks a
 * character. Advances are kept at size 1 for layout; GetGlyph keeps finished glyphs by character
 * and style until the shared pages change generation. DrawNamed and DrawLine make separate
 * pictures and leave the pages alone. Loading from the system reports a failure and still gives a
 * usable font, while FromBytes throws.
 */
#include "engine/render/text/Font.h"

#include "engine/assets/Assets.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/BuiltIns.h"
#include "engine/render/text/GlyphPages.h"
#include "engine/render/text/Typeface.h"
#include "engine/scene/Application.h"

namespace engine {
namespace {

constexpr const char* DefaultFile = "wqy-microhei.ttc";
constexpr const char* IconFile = "materialdesignicons-webfont.ttf";
constexpr int LargestSize = 512;
constexpr float WidestOutline = 63;
constexpr float OutlineSteps = 4;  // to a pixel

constexpr FontMetrics BoxMetrics{0.9f, 0.25f, 1.2f};
constexpr float BoxAdvance = 0.7f;
constexpr float LineBaseline = 0.14f;  // of the size; Chinese characters reach that far below it

std::filesystem::path FindSystemFile(std::string_view name) {
  namespace fs = std::filesystem;
  std::vector<fs::path> folders{"/usr/share/fonts", "/usr/local/share/fonts"};
  if (const char* home = std::getenv("HOME"))
    folders.insert(folders.end(), {fs::path(home) / ".local/share/fonts", fs::path(home) / ".fonts"});
  for (const fs::path& folder : folders) {
    // A folder that is absent or fails sets the error, which ends its search but not that of the
    // next.
    std::error_code error;
    for (fs::recursive_directory_iterator file(folder, fs::directory_options::skip_permission_denied, error), end;
         !error && file != end; file.increment(error)) {
      if (file->path().filename() == name) return file->path();
    }
  }
  throw FileError("it is in none of the system's font folders");
}

GlyphImage DrawBox(char32_t character, GlyphStyle style) {
  if (Text::IsWhiteSpace(character)) return {};
  // The rim is whole pixels on each side, and the offsets take it back so that the box stays put:
  // size 16 and outline 1.5 give rim 2, a picture of 13 by 17 and offsets -1 and -2.
  const int rim = CeilToInt(style.Outline);
  Picture box(style.Size / 2 + 1 + 2 * rim, style.Size * 3 / 4 + 1 + 2 * rim);
  Figure{.Stroke = style.Size / 16.0f + 1 + 2 * rim}.PaintOn(box);
  return {std::move(box), style.Size / 10 - rim, -rim};
}

}  // namespace

Font::Font() = default;
Font::~Font() = default;

Ref<Font> Font::Default() {
  static Ref<Font> font;
  // A failed load also gives a font, of boxes, so it is not tried again at each call.
  if (!font) detail::KeepUntilShutdown(font = FromSystem(DefaultFile));
  return font;
}

Ref<Font> Font::Icons() {
  static Ref<Font> font;
  if (!font) detail::KeepUntilShutdown(font = FromSystem(IconFile));
  return font;
}

Ref<Font> Font::FromBytes(std::string bytes) {
  // Made first, so bytes that are no font throw before a Font exists.
  auto face = std::make_unique<Typeface>(std::move(bytes));
  const Ref<Font> font = New<Font>();
  font->face_ = std::move(face);
  return font;
}

Ref<Font> Font::FromSystem(std::string_view fileName) {
  Ref<Font> font;
  try {
    font = FromBytes(Files::Read(FindSystemFile(fileName)));
  } catch (const std::runtime_error& error) {
    Log::Error("The font {0} cannot be used: {1}", fileName, error.what());
    font = New<Font>();
  }
  font->Name = std::filesystem::path(fileName).stem();
  return font;
}

FontMetrics Font::Metrics(float size) const {
  const FontMetrics unit = face_ ? face_->Metrics() : BoxMetrics;
  return {unit.Ascent * size, unit.Descent * size, unit.LineHeight * size};
}

float Font::Advance(char32_t character, float size) const {
  // The box's advance stays if the face has none; one entry serves every size.
  const auto [entry, isNew] = advances_.try_emplace(character, BoxAdvance);
  if (isNew && face_) entry->second = face_->Advance(character).value_or(BoxAdvance);
  return entry->second * size;
}

Glyph Font::GetGlyph(char32_t character, GlyphStyle style) {
  // Stored glyphs point into the pages, so a new generation makes them void.
  if (std::exchange(generation_, Generation()) != Generation()) glyphs_.clear();
  // Quarter pixels keep the number of variants down: 1.4 becomes 6 steps, which is 1.5.
  const int outline = RoundHalfUp(Clamp(style.Outline, 0.0f, WidestOutline) * OutlineSteps);
  style.Outline = outline / OutlineSteps;
  style.Size = Clamp(style.Size, 1, LargestSize);

  // The outline is at most 63 * 4 = 252 and fits the 8 bits below the size. Size 16, outline 6 and
  // bold give 8192 + 12 + 1 in the lower half.
  const uint64_t key = uint64_t{character} << 32 | style.Size << 9 | outline << 1 | style.Bold;
  if (const auto known = glyphs_.find(key); known != glyphs_.end()) return known->second;
  const std::optional<GlyphImage> image = face_ ? face_->Draw(character, style) : std::nullopt;
  return glyphs_[key] = GlyphPages::Place(image ? *image : DrawBox(character, style));
}

Picture Font::DrawNamed(const std::string& name, int size) {
  size = Clamp(size, 1, LargestSize);
  const std::optional<GlyphImage> image = face_ ? face_->Draw(name, {size}) : DrawBox('?', {size});
  if (!image) Log::Error("The font {0} has no glyph \"{1}\"", Name, name);
  if (!image) return {};
  const Picture& pixels = image->Pixels;
  // A glyph of 20 pixels in a square of 32 starts at -6, which leaves 6 on each side.
  return pixels.Cut((pixels.Width() - size) / 2, (pixels.Height() - size) / 2, size, size);
}

Picture Font::DrawLine(const std::string& text, int size) {
  const GlyphStyle style{Clamp(size, 1, LargestSize), true};
  const std::u32string letters = Text::Decode(text);
  float width = 0;
  for (const char32_t letter : letters) width += Advance(letter, style.Size);
  // One spare pixel on each side; the pen starts at 1 to match.
  Picture line(std::min(CeilToInt(width) + 2, Picture::LongestSide), style.Size);
  const int baseline = RoundHalfUp(style.Size * LineBaseline);
  float pen = 1;
  for (const char32_t letter : letters) {
    const GlyphImage image = (face_ ? face_->Draw(letter, style) : std::nullopt).value_or(DrawBox(letter, style));
    for (int y = 0; y < image.Pixels.Height(); ++y) {
      for (int x = 0; x < image.Pixels.Width(); ++x) {
        const Color pixel = image.Pixels.At(x, y);
        // Pictures of neighbours can overlap, and a clear pixel would wipe out what is there.
        // Rounding only here keeps errors from adding up: advances of 11.2 put letters at 1, 12,
        // 23 and 35.
        if (pixel.a > 0) line.Set(RoundHalfUp(pen) + image.Left + x, baseline + image.Bottom + y, pixel);
      }
    }
    pen += Advance(letter, style.Size);
  }
  return line;
}

int Font::Generation() { return GlyphPages::Generation(); }

AT_STAGE(AddFontLoaders, Stage::Engine) {
  for (const char* ending : {".ttf", ".otf", ".ttc"}) {
    Assets::AddLoader(ending, [](std::string bytes) -> Ref<Asset> {
      try {
        return Font::FromBytes(std::move(bytes));
      } catch (const std::runtime_error& error) {
        // The error carries a font of boxes to stand in for the broken file.
        throw Assets::Replaced(error.what(), New<Font>());
      }
    });
  }
}

DESCRIBE(Font) { type.Inherits<Asset>().Methods<&Font::Default>(); }

}  // namespace engine
