#pragma once
#include <span>

#include "engine/base/math/Vector.h"
#include "engine/ui/text/Markup.h"

namespace engine {

class Font;

struct TextLine {
  size_t Begin = 0, End = 0;                // among the letters, with the blanks or the line break that end it
  float Width = 0;                          // without those
  float Top = 0, Baseline = 0, Bottom = 0;  // downwards from the block's top
};

// Letters broken into lines: after blanks and hyphens, around Chinese, Japanese and Korean characters unless that
// strands a punctuation mark, and within a word only when it is too long by itself. There is always a line.
struct TextBlock {
  struct Rules {
    float Width = INFINITY;
    float EmptySize = 0;  // the font size of a line without letters
    float LineSpacing = 1;
  };

  std::vector<TextLine> Lines;
  std::vector<float> Advances;  // for each letter

  static TextBlock Set(std::span<const Letter> letters, const Font& font, Rules rules);
  Vector2 Size() const;
};

}  // namespace engine
