#include "engine/ui/text/TextBlock.h"

#include "engine/render/text/Font.h"

namespace engine {
namespace {

// A text that was given exactly its own width must not break over a rounding error.
constexpr float Rounding = 0.01f;
constexpr float BlanksInTab = 4;

bool IsOneOf(char32_t character, std::u32string_view set) { return set.find(character) != set.npos; }
bool IsBlank(char32_t character) { return IsOneOf(character, U" \t\r\n\u3000"); }
bool IsWide(char32_t c) {
  return (c >= 0x2E80 && c <= 0xD7FF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFFEF) || c >= 0x20000;
}

bool MayBreakBetween(char32_t before, char32_t after) {
  if (IsBlank(after)) return false;
  if (IsBlank(before)) return true;
  if (IsOneOf(after, U"，。、；：？！）》」』】”’…％,.;:?!)]%") || IsOneOf(before, U"（《「『【“‘([")) return false;
  return IsWide(before) || IsWide(after) || (before == '-' && (after < '0' || after > '9'));
}

float AdvanceOf(const Letter& letter, const Font& font) {
  if (letter.Character == '\t') return font.Advance(' ', letter.Style.Size) * BlanksInTab;
  return letter.Character < ' ' ? 0 : font.Advance(letter.Character, letter.Style.Size);
}

size_t EndOfLine(std::span<const Letter> letters, std::span<const float> advances, size_t begin, float room) {
  size_t lastBreak = begin;
  float width = 0;
  for (size_t i = begin; i < letters.size(); ++i) {
    const char32_t character = letters[i].Character;
    if (character == '\n') return i + 1;
    if (i > begin && MayBreakBetween(letters[i - 1].Character, character)) lastBreak = i;
    width += advances[i];
    if (width > room + Rounding && i > begin && !IsBlank(character)) return lastBreak > begin ? lastBreak : i;
  }
  return letters.size();
}

}  // namespace

TextBlock TextBlock::Set(std::span<const Letter> letters, const Font& font, Rules rules) {
  TextBlock block;
  for (const Letter& letter : letters) block.Advances.push_back(AdvanceOf(letter, font));

  TextLine line;
  bool more = true;
  while (more) {
    line.End = EndOfLine(letters, block.Advances, line.Begin, rules.Width);
    float size = line.End == line.Begin ? rules.EmptySize : 0, pen = 0;
    for (size_t i = line.Begin; i < line.End; ++i) {
      size = std::max(size, letters[i].Style.Size);
      pen += block.Advances[i];
      if (!IsBlank(letters[i].Character)) line.Width = pen;
    }
    const FontMetrics metrics = font.Metrics(size);
    line.Baseline = line.Top + (metrics.LineHeight + metrics.Ascent - metrics.Descent) / 2;
    line.Bottom = line.Top + metrics.LineHeight;
    block.Lines.push_back(line);
    more = line.End < letters.size() || (line.End > line.Begin && letters[line.End - 1].Character == '\n');
    line = {.Begin = line.End, .Top = line.Top + metrics.LineHeight * rules.LineSpacing};
  }
  return block;
}

Vector2 TextBlock::Size() const { return {std::ranges::max(Lines, {}, &TextLine::Width).Width, Lines.back().Bottom}; }

}  // namespace engine
