#include "engine/ui/text/Markup.h"

#include "engine/assets/Palette.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

namespace engine {
namespace {

constexpr size_t LongestTag = 32;
constexpr float LargestSize = 500;

struct OpenTag {
  std::string Name;
  std::string Argument;
};

bool Apply(const OpenTag& tag, LetterStyle& style) {
  if (tag.Name == "b" && tag.Argument.empty()) return style.Bold = true;
  if (tag.Name == "i" && tag.Argument.empty()) return style.Italic = true;
  if (tag.Name == "color") return (style.Color = Palette::Find(tag.Argument)).has_value();
  style.Size = TryParse<float>(tag.Argument).value_or(0);
  return tag.Name == "size" && style.Size > 0 && style.Size <= LargestSize;
}

// False when it is no tag.
bool Follow(std::string_view inside, std::vector<OpenTag>& open) {
  if (inside.starts_with('/')) {
    const auto match = std::ranges::find(open.rbegin(), open.rend(), Text::ToLower(inside.substr(1)), &OpenTag::Name);
    if (match == open.rend()) return false;
    open.erase(std::prev(match.base()));
    return true;
  }
  const size_t equals = std::min(inside.find('='), inside.size());
  const std::string_view argument = inside.substr(std::min(equals + 1, inside.size()));
  const OpenTag tag{Text::ToLower(inside.substr(0, equals)), Text::Replace(argument, "\"", "")};
  if (LetterStyle trial; !Apply(tag, trial)) return false;
  open.push_back(tag);
  return true;
}

void Append(std::vector<Letter>& letters, std::string_view text, const LetterStyle& style) {
  for (const char32_t character : Text::Decode(text)) letters.push_back({character, style});
}

}  // namespace

std::vector<Letter> ReadMarkup(std::string_view text, LetterStyle base) {
  std::vector<Letter> letters;
  std::vector<OpenTag> open;
  LetterStyle style = base;
  size_t read = 0;
  for (size_t start = text.find('<'); start != text.npos; start = text.find('<', start + 1)) {
    const size_t length = text.substr(start + 1, LongestTag).find('>');
    if (length == text.npos || !Follow(text.substr(start + 1, length), open)) continue;
    Append(letters, text.substr(read, start - read), style);
    read = start + length + 2;
    style = base;
    for (const OpenTag& tag : open) Apply(tag, style);
  }
  Append(letters, text.substr(read), style);
  return letters;
}

std::vector<Letter> ReadPlain(std::string_view text, LetterStyle style) {
  std::vector<Letter> letters;
  Append(letters, text, style);
  return letters;
}

}  // namespace engine
