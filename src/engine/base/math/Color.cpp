/*
 * Converts colours to and from hexadecimal text and describes the type for reflection. A name is
 * first swapped for its hex form, so names and digits share one parser. ToHex writes no leading
 * '#', which TryParse demands, so a caller must add it before reading the text back.
 */
#include "engine/base/math/Color.h"

#include <charconv>

#include "engine/base/math/Scalar.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

namespace engine {

std::optional<Color> Color::TryParse(std::string_view text) {
  static constexpr std::pair<std::string_view, std::string_view> Names[] = {
      {"aqua", "#00FFFF"},    {"black", "#000000"},    {"blue", "#0000FF"},      {"brown", "#A52A2A"},
      {"cyan", "#00FFFF"},    {"darkblue", "#00008B"}, {"fuchsia", "#FF00FF"},   {"gray", "#808080"},
      {"green", "#008000"},   {"grey", "#808080"},     {"lightblue", "#ADD8E6"}, {"lime", "#00FF00"},
      {"magenta", "#FF00FF"}, {"maroon", "#800000"},   {"navy", "#000080"},      {"olive", "#808000"},
      {"orange", "#FFA500"},  {"purple", "#800080"},   {"red", "#FF0000"},       {"silver", "#C0C0C0"},
      {"teal", "#008080"},    {"white", "#FFFFFF"},    {"yellow", "#FFFF00"}};
  for (const auto& [name, hex] : Names) {
    if (Text::EqualsIgnoringCase(text, name)) text = hex;
  }
  if (!text.starts_with('#')) return std::nullopt;
  text.remove_prefix(1);
  // Digits per channel; 0 marks a length that fits no form.
  const size_t width = text.size() == 3 || text.size() == 4 ? 1 : text.size() == 6 || text.size() == 8 ? 2 : 0;
  if (width == 0) return std::nullopt;

  // Alpha stays 255 when the text gives only three channels.
  uint8_t channels[4] = {0, 0, 0, 255};
  for (size_t i = 0; i < text.size() / width; ++i) {
    const char* first = text.data() + i * width;
    // Comparing the end pointer rejects half-read pairs: "1G" stops after the 1.
    if (std::from_chars(first, first + width, channels[i], 16).ptr != first + width) return std::nullopt;
    // Repeats the digit: in "#F80" the 8 becomes 8 * 17 = 136, or 0x88.
    if (width == 1) channels[i] *= 17;
  }
  return FromBytes(channels[0], channels[1], channels[2], channels[3]);
}

std::string Color::ToHex(bool withAlpha) const {
  // Clamps first, so glowing channels end at FF. 0.5 gives 127.5, which rounds to the even 128,
  // "80".
  const auto byte = [](float channel) { return ToString(RoundHalfEven(Clamp01(channel) * 255), "X2"); };
  return byte(r) + byte(g) + byte(b) + (withAlpha ? byte(a) : "");
}

DESCRIBE(Color) {
  type.Fields<&Color::r, &Color::g, &Color::b, &Color::a>()
      .Text<&Color::TryParse>()
      .State<&Color::White, &Color::Black, &Color::Clear, &Color::Gray, &Color::Red, &Color::Green, &Color::Blue,
             &Color::Yellow>()
      .Constructor<float, float, float, float>()
      .Defaults({1.0f})
      .Methods<&Color::TryParse, &Color::WithAlpha, &Color::ToHex>()
      .Defaults({false});
}

}  // namespace engine
