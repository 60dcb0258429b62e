#include "engine/ui/text/Markup.h"

#include <map>

#include "engine/assets/Palette.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

namespace engine {
namespace {

constexpr size_t LongestTag = 32;
constexpr float LargestSize = 500;

// The arguments of the open tags, by the tag's name. Of each name the last one counts.
using OpenTags = std::map<std::string, std::vector<std::string>>;

bool Apply(const std::string& name, const std::string& argument, LetterStyle& style) {
  if (name == "b" && argument.empty()) return style.Bold = true;
  if (name == "i" && argument.empty()) return style.Italic = true;
  if (name == "color") return (style.Color = Palette::Find(argument)).has_value();
  style.Size = TryParse<float>(argument).value_or(0);
  return name == "size" && style.Size > 0 && style.Size <= LargestSize;
}

// False when it is no tag.
bool Follow(std::string_view inside, OpenTags& open) {
  if (inside.starts_with('/')) {
    const auto match = open.find(Text::ToLower(inside.substr(1)));
    if (match == open.end()) return false;
    match->second.pop_back();
    if (match->second.empty()) open.erase(match);
    return true;
  }
  const size_t equals = std::min(inside.find('='), inside.size());
  const std::string name = Text::ToLower(inside.substr(0, equals));
  const std::string argument = Text::Replace(inside.substr(std::min(equals + 1, inside.size())), "\"", "");
  if (LetterStyle trial; !Apply(name, argument, trial)) return false;
  open[name].push_back(argument);
  return true;
}

void Append(std::vector<Letter>& letters, std::string_view text, const LetterStyle& style) {
  for (const char32_t character : Text::Decode(text)) letters.push_back({character, style});
}

}  // namespace

std::vector<Letter> ReadMarkup(std::string_view text, LetterStyle base) {
  std::vector<Letter> letters;
  OpenTags open;
  LetterStyle style = base;
  size_t read = 0;
  for (size_t start = text.find('<'); start != text.npos; start = text.find('<', start + 1)) {
    const size_t length = text.substr(start + 1, LongestTag).find('>');
    if (length == text.npos || !Follow(text.substr(start + 1, length), open)) continue;
    Append(letters, text.substr(read, start - read), style);
    read = start + length + 2;
    style = base;
    for (const auto& [name, arguments] : open) Apply(name, arguments.back(), style);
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
