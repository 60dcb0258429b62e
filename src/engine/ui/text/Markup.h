#pragma once
#include <vector>

#include "engine/base/math/Color.h"

namespace engine {

struct LetterStyle {
  float Size = 0;
  bool Bold = false;
  bool Italic = false;
  std::optional<engine::Color> Color;  // none: the label's
};

struct Letter {
  char32_t Character;
  LetterStyle Style;
};

// Knows <color=#RRGGBB> (or any other way to write a colour, a role of the Palette too), <size=20>, <b> and <i>, each
// with its closing tag. A tag that is left open lasts to the end; whatever else stands in angle brackets is text.
std::vector<Letter> ReadMarkup(std::string_view text, LetterStyle base);
std::vector<Letter> ReadPlain(std::string_view text, LetterStyle style);

}  // namespace engine
