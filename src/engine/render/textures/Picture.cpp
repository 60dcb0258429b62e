#include "engine/render/textures/Picture.h"

#include <stb_image.h>
#include <stb_image_write.h>
#include <turbojpeg.h>

#include <cstring>

#include "engine/base/Log.h"
#include "engine/base/math/Scalar.h"
#include "engine/base/text/Format.h"

namespace engine {
namespace {

Picture::Pixel ToPixel(Color color) {
  const auto byte = [](float channel) { return static_cast<uint8_t>(Truncate(Clamp01(channel) * 255 + 0.5f)); };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

// Whether a file of that size can hold so many pixels. Throws when it has more than a picture may have.
bool MayMeasure(std::string_view file, int width, int height) {
  constexpr size_t MostPixelsPerByte = 8 * 1032;  // one bit each, packed as well as anything can be
  if (std::min(width, height) <= 0 || static_cast<size_t>(width) * height > file.size() * MostPixelsPerByte)
    return false;
  if (std::max(width, height) <= Picture::LongestSide) return true;
  throw std::runtime_error(Format("the picture measures {0} x {1} pixels, and no side may be longer than {2}", width,
                                  height, Picture::LongestSide));
}

// Whether the picture's data unpack to no more than its size can use. The decoder would unpack any amount.
bool PngDataFit(std::string_view png, size_t width, size_t height) {
  constexpr size_t SignatureSize = 8, ChunkFrame = 12, WidestPixel = 8;
  std::string data;
  for (png.remove_prefix(SignatureSize); png.size() >= ChunkFrame;) {
    size_t length = 0;
    for (const char byte : png.substr(0, 4)) length = length << 8 | static_cast<uint8_t>(byte);
    if (png.substr(4, 4) == "IDAT") data += png.substr(8, length);
    png.remove_prefix(std::min(png.size(), length + ChunkFrame));
  }
  // Each row begins with a filter byte, and an interlaced picture has about twice the rows.
  const size_t most = width * height * WidestPixel + 2 * height + 8;
  const std::unique_ptr<char[]> unpacked(new char[most]);
  return stbi_zlib_decode_buffer(unpacked.get(), static_cast<int>(most), data.data(), static_cast<int>(data.size())) >=
         0;
}

// Files for printing keep the inks inverted.
Picture::Pixel FromInks(Picture::Pixel inks) {
  const auto mix = [&](int ink) { return static_cast<uint8_t>((ink * inks.a + 127) / 255); };
  return {mix(inks.r), mix(inks.g), mix(inks.b), 255};
}

// The decoder for PNG reads JPEG too, but writes beyond its tables where a file claims too many codes.
Picture DecodeJpeg(std::string_view jpeg) {
  const std::runtime_error broken("the picture cannot be decoded");
  const std::unique_ptr<void, int (*)(void*)> decoder(tjInitDecompress(), &tjDestroy);
  const auto* data = reinterpret_cast<const uint8_t*>(jpeg.data());
  int width = 0, height = 0, sampling = 0, colors = 0;
  // This also fails for headers that can be decoded, and then gives the size all the same.
  tjDecompressHeader3(decoder.get(), data, jpeg.size(), &width, &height, &sampling, &colors);
  if (!MayMeasure(jpeg, width, height)) throw broken;

  Picture picture(width, height);
  Picture::Pixel* const pixels = picture.Data();
  const bool hasInks = colors == TJCS_CMYK || colors == TJCS_YCCK;
  if (tjDecompress2(decoder.get(), data, jpeg.size(), reinterpret_cast<uint8_t*>(pixels), width, 0, height,
                    hasInks ? TJPF_CMYK : TJPF_RGBA, TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS) != 0) {
    if (tjGetErrorCode(decoder.get()) == TJERR_FATAL) throw broken;
    Log::Warning("A JPEG is damaged, and shown as far as it goes: {0}", tjGetErrorStr2(decoder.get()));
  }
  if (hasInks) std::transform(pixels, pixels + width * height, pixels, &FromInks);
  return picture;
}

}  // namespace

Picture::Picture(int width, int height, Color fill) : width_(width), height_(height) {
  if (std::min(width, height) < 0 || std::max(width, height) > LongestSide)
    throw std::invalid_argument(Format("a picture cannot measure {0} x {1} pixels", width, height));
  pixels_.assign(static_cast<size_t>(width) * height, ToPixel(fill));
}

Picture Picture::Decode(std::string_view bytes) {
  const std::runtime_error broken("the picture cannot be decoded");
  if (bytes.starts_with("\xFF\xD8")) return DecodeJpeg(bytes);
  // The decoder knows further formats, which content has no need of and which hardly any bytes fail to be.
  if (!bytes.starts_with("\x89PNG")) throw broken;
  const auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
  const int size = Truncate(static_cast<double>(bytes.size()));
  int width, height, channels;
  if (!stbi_info_from_memory(data, size, &width, &height, &channels)) throw broken;
  if (!MayMeasure(bytes, width, height) || !PngDataFit(bytes, width, height)) throw broken;

  Picture picture(width, height);
  const std::unique_ptr<stbi_uc, void (*)(void*)> decoded(
      stbi_load_from_memory(data, size, &width, &height, &channels, 4), &stbi_image_free);
  if (!decoded || width != picture.width_ || height != picture.height_) throw broken;
  std::memcpy(static_cast<void*>(picture.Data()), decoded.get(), picture.pixels_.size() * sizeof(Pixel));
  return picture.UpsideDown();
}

Color Picture::At(int x, int y) const {
  if (!Contains(x, y)) return Color::Clear;
  const Pixel pixel = pixels_[y * width_ + x];
  return Color::FromBytes(pixel.r, pixel.g, pixel.b, pixel.a);
}

void Picture::Set(int x, int y, Color color) {
  if (Contains(x, y)) pixels_[y * width_ + x] = ToPixel(color);
}

Picture Picture::Cut(int x, int y, int width, int height) const {
  Picture cut(width, height);
  if (x >= width_ || y >= height_) return cut;
  for (int row = 0; row < height; ++row) {
    for (int column = 0; column < width; ++column) {
      if (Contains(x + column, y + row)) cut.pixels_[row * width + column] = pixels_[(y + row) * width_ + x + column];
    }
  }
  return cut;
}

void Picture::MakeOpaque() {
  for (Pixel& pixel : pixels_) pixel.a = 255;
}

std::string Picture::EncodePng() const {
  std::string bytes;
  const auto append = [](void* text, void* data, int size) {
    static_cast<std::string*>(text)->append(static_cast<const char*>(data), size);
  };
  if (IsEmpty() || !stbi_write_png_to_func(append, &bytes, width_, height_, 4, UpsideDown().Data(), 0))
    throw std::runtime_error("the picture cannot be encoded");
  return bytes;
}

Picture Picture::UpsideDown() const {
  Picture turned(width_, height_);
  for (int row = 0; row < height_; ++row)
    std::copy_n(Data() + row * width_, width_, turned.Data() + (height_ - 1 - row) * width_);
  return turned;
}

}  // namespace engine
