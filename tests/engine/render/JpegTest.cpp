#include <gmock/gmock.h>
#include <turbojpeg.h>

#include "engine/base/Log.h"
#include "engine/render/textures/Picture.h"
#include "support/Sandbox.h"

using namespace engine;
using namespace std::literals;
using testing::SizeIs;

namespace {

constexpr int Side = 32;

// The upper half of one colour, and the lower of another.
std::string Encode(std::array<uint8_t, 4> upper, std::array<uint8_t, 4> lower, TJPF format, TJSAMP sampling,
                   int flags = 0) {
  std::vector<std::array<uint8_t, 4>> pixels(Side * Side, upper);
  std::fill(pixels.begin() + Side * Side / 2, pixels.end(), lower);
  const std::unique_ptr<void, int (*)(void*)> encoder(tjInitCompress(), &tjDestroy);
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  tjCompress2(encoder.get(), pixels.front().data(), Side, 0, Side, format, &bytes, &size, sampling, 95, flags);
  const std::unique_ptr<unsigned char, void (*)(unsigned char*)> owner(bytes, &tjFree);
  return {reinterpret_cast<char*>(bytes), size};
}

std::string RedOverBlue(TJSAMP sampling = TJSAMP_420, int flags = 0) {
  return Encode({255, 0, 0}, {0, 0, 255}, TJPF_RGBX, sampling, flags);
}

bool Shows(const Picture& picture, int y, Color color) {
  const Color shown = picture.At(Side / 2, y);
  return std::max({std::abs(shown.r - color.r), std::abs(shown.g - color.g), std::abs(shown.b - color.b),
                   std::abs(shown.a - color.a)}) < 0.05f;
}

TEST(Jpegs, OfEachKindAreRead) {
  const std::tuple<const char*, std::string, Color, Color> cases[] = {
      {"plain", RedOverBlue(), Color::Red, Color::Blue},
      {"progressive", RedOverBlue(TJSAMP_444, TJFLAG_PROGRESSIVE), Color::Red, Color::Blue},
      {"grey", Encode({255, 255, 255}, {0, 0, 0}, TJPF_RGBX, TJSAMP_GRAY), Color::White, Color::Black},
      {"inks", Encode({255, 0, 0, 255}, {0, 255, 255, 128}, TJPF_CMYK, TJSAMP_444), Color::Red, {0, 0.5f, 0.5f}}};
  for (const auto& [kind, jpeg, upper, lower] : cases) {
    const Picture picture = Picture::Decode(jpeg);
    EXPECT_TRUE(Shows(picture, Side - 1, upper) && Shows(picture, 0, lower)) << kind;
  }
}

TEST(Jpegs, AreShownAsFarAsTheyGo) {
  LogCapture log;
  const std::string whole = RedOverBlue();
  const std::pair<std::string, size_t /*warnings*/> cases[] = {{whole + "and more", 0},
                                                               {whole.substr(0, 2) + "ab" + whole.substr(2), 1},
                                                               {whole.substr(0, whole.size() - 2), 1},
                                                               {whole.substr(0, whole.size() - 8), 1}};
  for (const auto& [jpeg, warnings] : cases) {
    EXPECT_TRUE(Shows(Picture::Decode(jpeg), Side - 1, Color::Red));
    EXPECT_THAT(log.TakeWarnings(), SizeIs(warnings));
  }
  std::string rare = whole;
  rare[rare.find("\xFF\xC0") + 14] = 0x21;  // a sampling that hardly any program writes
  EXPECT_EQ(Picture::Decode(rare).Width(), Side);
  const size_t headerEnd = whole.find("\xFF\xDA");
  for (size_t size = 2; size < headerEnd; ++size)
    EXPECT_THROW(Picture::Decode(whole.substr(0, size)), std::runtime_error) << size;
}

TEST(Jpegs, WithTooManyCodesAreRefused) {
  const auto segment = [](char marker, std::string_view body) {
    const size_t size = body.size() + 2;
    return "\xFF"s + marker + static_cast<char>(size >> 8) + static_cast<char>(size) + std::string(body);
  };
  // Two blocks, one above the other.
  const auto jpeg = [&](std::string_view codes) {
    return "\xFF\xD8" + segment('\xDB', '\0' + std::string(64, 8)) + segment('\xC0', "\10\0\20\0\10\1\1\21\0"sv) +
           segment('\xC4', codes) + segment('\xC4', "\20\1"s + std::string(16, 0)) +
           segment('\xDA', "\1\1\0\0\77\0"sv) + "\xBF\xA0\x0F\xFF\xD9";
  };
  EXPECT_EQ(Picture::Decode(jpeg("\0\1\1"s + std::string(14, 0) + "\0\7"s)).Height(), 16);
  EXPECT_THROW(Picture::Decode(jpeg(std::string(13, 0) + std::string(4, '\xFF') + std::string(1020, 7))),
               std::runtime_error);
}

}  // namespace
