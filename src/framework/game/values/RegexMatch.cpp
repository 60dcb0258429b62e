// A file of its own, because the library takes long to compile.
#include <boost/xpressive/xpressive_dynamic.hpp>

#include "engine/base/text/Text.h"
#include "framework/game/values/Cells.h"

using namespace engine;
namespace regex = boost::xpressive;

namespace {

std::wstring Wide(std::string_view text) {
  const std::u32string characters = Text::Decode(text);
  return {characters.begin(), characters.end()};
}

}  // namespace

std::vector<std::string> GameHelper::RegexMatch(std::string_view text, std::string_view pattern) {
  const std::wstring characters = Wide(text);
  const regex::wsregex expression = regex::wsregex::compile(
      Wide(pattern), regex::regex_constants::single_line | regex::regex_constants::not_dot_newline);
  std::vector<std::string> matches;
  for (regex::wsregex_iterator match(characters.begin(), characters.end(), expression), end; match != end; ++match) {
    matches.push_back(Text::Encode(std::u32string((*match)[0].first, (*match)[0].second)));
  }
  return matches;
}
