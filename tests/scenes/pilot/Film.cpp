#include "Film.h"

#include "engine/base/system/DateTime.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Format.h"
#include "engine/render/Graphics.h"

using namespace engine;

namespace {

constexpr int Shrinkage = 3, Columns = 12, MostRows = 8;
constexpr int Gap = 6;  // pixels

Picture::Pixel MeanOf(const Picture& picture, int left, int bottom) {
  int r = 0, g = 0, b = 0;
  for (int y = bottom; y < bottom + Shrinkage; ++y) {
    const Picture::Pixel* row = picture.Data() + y * picture.Width() + left;
    for (int x = 0; x < Shrinkage; ++x) {
      r += row[x].r;
      g += row[x].g;
      b += row[x].b;
    }
  }
  const auto mean = [](int sum) { return static_cast<uint8_t>(sum / (Shrinkage * Shrinkage)); };
  return {mean(r), mean(g), mean(b), 255};
}

Picture Shrunk(const Picture& picture) {
  Picture small(picture.Width() / Shrinkage, picture.Height() / Shrinkage);
  for (int y = 0; y < small.Height(); ++y) {
    for (int x = 0; x < small.Width(); ++x)
      small.Data()[y * small.Width() + x] = MeanOf(picture, x * Shrinkage, y * Shrinkage);
  }
  return small;
}

}  // namespace

Film::Film(const std::filesystem::path& parent) : folder_(parent / DateTime::Now().ToString("yyyy-MM-dd_HH-mm-ss")) {}

void Film::TakePicture() {
  const Picture frame = Graphics::GrabScreen();
  small_.push_back(Shrunk(frame));
  Files::Write(absolute(folder_) / Format("{0:000}.png", Count()), frame.EncodePng());
}

std::filesystem::path Film::WriteSheet() const {
  const int shown = std::min(Count(), Columns * MostRows), rows = (shown + Columns - 1) / Columns;
  const int width = small_.front().Width() + Gap, height = small_.front().Height() + Gap;
  Picture sheet(std::min(shown, Columns) * width - Gap, rows * height - Gap, Color::Black);
  for (int i = 0; i < shown; ++i) {
    const Picture& small = small_[(i + 1) * Count() / shown - 1];
    const int left = i % Columns * width, bottom = (rows - 1 - i / Columns) * height;
    for (int y = 0; y < small.Height(); ++y)
      std::copy_n(small.Data() + y * small.Width(), small.Width(), sheet.Data() + (bottom + y) * sheet.Width() + left);
  }
  const std::filesystem::path file = folder_ / "all.png";
  Files::Write(absolute(file), sheet.EncodePng());
  return file;
}
