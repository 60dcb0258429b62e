/*
 * A plain value of four float channels, with text conversion and channel-wise arithmetic. Nothing
 * is clamped here, so sums and products may leave 0..1; ToHex limits them on output.
 */
#pragma once
#include <optional>
#include <string>

#include "engine/base/types/Described.h"

namespace engine {

// Channels run from 0 to 1, and beyond for light that glows.
struct Color {
  float r = 0, g = 0, b = 0, a = 1;

  static const Color White, Black, Clear, Gray, Red, Green, Blue, Yellow, Magenta;

  // "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA", or a name such as "orange".
  static std::optional<Color> TryParse(std::string_view text);
  static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
  }

  // "RRGGBB" or "RRGGBBAA".
  std::string ToHex(bool withAlpha = false) const;
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  // The operators treat alpha like the other channels: halving a colour halves its alpha, and the
  // difference of two opaque colours has alpha 0. LerpUnclamped relies on that, as adding `from`
  // restores the alpha.
  constexpr Color operator+(Color c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
  constexpr Color operator-(Color c) const { return {r - c.r, g - c.g, b - c.b, a - c.a}; }
  constexpr Color operator*(Color c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
  constexpr Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
  bool operator==(const Color&) const = default;

  DESCRIBED(Color)
};
// Defined outside the struct because Color is incomplete until its closing brace.
inline constexpr Color Color::White{1, 1, 1}, Color::Black{0, 0, 0}, Color::Clear{0, 0, 0, 0},
    Color::Gray{0.5f, 0.5f, 0.5f}, Color::Red{1, 0, 0}, Color::Green{0, 1, 0}, Color::Blue{0, 0, 1},
    Color::Yellow{1, 1, 0}, Color::Magenta{1, 0, 1};

}  // namespace engine
