#pragma once
#include <string>
#include <vector>

#include "engine/base/math/Color.h"

namespace engine {

// Pixels in memory, 8 bits a channel, with straight alpha. Row 0 is the bottom one.
class Picture {
 public:
  static constexpr int LongestSide = 8192;

  struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;
  };

  Picture() = default;
  // Throws std::invalid_argument for a side below 0 or above LongestSide.
  Picture(int width, int height, Color fill = Color::Clear);
  // PNG or JPEG. Throws std::runtime_error when the bytes are neither.
  static Picture Decode(std::string_view bytes);

  int Width() const { return width_; }
  int Height() const { return height_; }
  bool IsEmpty() const { return pixels_.empty(); }
  // Outside the picture it is clear, and cannot be written.
  Color At(int x, int y) const;
  void Set(int x, int y, Color color);
  const Pixel* Data() const { return pixels_.data(); }
  Pixel* Data() { return pixels_.data(); }

  // What lies outside this picture is clear in the cut.
  Picture Cut(int x, int y, int width, int height) const;
  Picture UpsideDown() const;
  void MakeOpaque();
  // Throws std::runtime_error when the picture is empty.
  std::string EncodePng() const;

 private:
  bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }

  int width_ = 0, height_ = 0;
  std::vector<Pixel> pixels_;
};

}  // namespace engine
