// A file of its own, because the library takes long to compile.
#include <boost/regex.hpp>

#include "engine/base/text/Text.h"
#include "framework/game/values/Cells.h"

using namespace engine;

namespace {

std::wstring Wide(std::string_view text) {
  const std::u32string characters = Text::Decode(text);
  return {characters.begin(), characters.end()};
}

}  // namespace

std::vector<std::string> GameHelper::RegexMatch(std::string_view text, std::string_view pattern) {
  const std::wstring characters = Wide(text);
  const boost::wregex expression(Wide(pattern), boost::regex::perl | boost::regex::no_mod_m | boost::regex::no_mod_s);
  std::vector<std::string> matches;
  for (boost::wsregex_iterator match(characters.begin(), characters.end(), expression), end; match != end; ++match) {
    matches.push_back(Text::Encode(std::u32string((*match)[0].first, (*match)[0].second)));
  }
  return matches;
}
