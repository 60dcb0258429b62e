#include "engine/render/text/GlyphPages.h"

#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"
#include "engine/scene/loop/Time.h"

namespace engine {
namespace {

constexpr int Side = 1024;
constexpr int Margin = 1;  // keeps filtering from cutting a glyph's edge or reaching its neighbour
constexpr size_t UsualPages = 8;

// The last page is filled in rows, from the bottom up.
struct Shelves {
  std::vector<Ref<Texture>> Pages;
  int X = 0, Y = 0, RowHeight = 0;
} shelves;
int generation = 0;
size_t mostPages = UsualPages;
int droppedInFrame = -1;

void Drop() {
  for (const Ref<Texture>& page : std::exchange(shelves, {}).Pages) {
    if (page) page->Destroy();
  }
  ++generation;
}

void DropWhenCrowded() {
  // What comes back at once is in use, and dropping it again would not help.
  if (droppedInFrame == Time::FrameCount() - 1) mostPages = std::max(UsualPages, shelves.Pages.size() * 2);
  if (shelves.Pages.size() <= mostPages) return;
  Drop();
  droppedInFrame = Time::FrameCount();
}

void MakeRoom(int width, int height) {
  if (shelves.X + width > Side) {
    shelves.X = 0;
    shelves.Y += std::exchange(shelves.RowHeight, 0);
  }
  if (shelves.Pages.empty() || shelves.Y + height > Side) {
    shelves.Pages.push_back(Texture::Create(Picture(Side, Side, Color::White.WithAlpha(0))));
    shelves.Pages.back()->Name = "Glyphs";
    shelves.Pages.back()->Filter = TextureFilter::Bilinear;
    shelves.X = shelves.Y = shelves.RowHeight = 0;
  }
}

Rect Pixels(int x, int y, int width, int height, float unit) {
  return {x / unit, y / unit, width / unit, height / unit};
}

}  // namespace

Glyph GlyphPages::Place(const GlyphImage& image) {
  const Picture& source = image.Pixels;
  const int width = source.Width() + 2 * Margin, height = source.Height() + 2 * Margin;
  if (source.IsEmpty() || width > Side || height > Side) return {};
  MakeRoom(width, height);
  const int x = std::exchange(shelves.X, shelves.X + width), y = shelves.Y;
  shelves.RowHeight = std::max(shelves.RowHeight, height);

  Picture::Pixel* corner = shelves.Pages.back()->EditPixels().Data() + (y + Margin) * Side + x + Margin;
  for (int row = 0; row < source.Height(); ++row)
    std::copy_n(source.Data() + row * source.Width(), source.Width(), corner + row * Side);
  return {Pixels(image.Left - Margin, image.Bottom - Margin, width, height, 1), Pixels(x, y, width, height, Side),
          shelves.Pages.back()};
}

int GlyphPages::Generation() { return generation; }

AT_STAGE(TendGlyphPages, Stage::Engine) { Loop::Add(Loop::Phase::Input, &DropWhenCrowded); }

AT_STAGE(DropGlyphPages, Stage::EngineShutdown) {
  Drop();
  mostPages = UsualPages;
  droppedInFrame = -1;
}

}  // namespace engine
