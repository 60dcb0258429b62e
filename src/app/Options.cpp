#include "app/Options.h"

#include <stdexcept>

#include "engine/base/text/Parse.h"

Options Options::Parse(const std::vector<std::string>& words) {
  Options options;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto value = [&] {
      return ++i < words.size() ? words[i] : throw std::invalid_argument(word + " needs a value");
    };
    if (word == "--help") {
      options.Help = true;
    } else if (word == "--headless") {
      options.Headless = true;
    } else if (word == "--fast") {
      options.Fast = true;
    } else if (word == "--seed") {
      options.Seed = engine::TryParse<uint64_t>(value());
      if (!options.Seed) throw std::invalid_argument("--seed needs a whole number from 0 on");
    } else if (word == "--scene") {
      options.Scene = value();
    } else if (word == "--platform") {
      options.Platform = value();
      if (options.Platform != "Linux" && options.Platform != "Android")
        throw std::invalid_argument("--platform is Linux or Android");
    } else if (word == "--screenshot") {
      options.Screenshot = value();
      if (options.Screenshot.empty()) throw std::invalid_argument("--screenshot needs a file name");
    } else if (word == "--seconds") {
      options.Seconds = engine::TryParse<double>(value()).value_or(0);
      if (!(options.Seconds > 0)) throw std::invalid_argument("--seconds needs a number above 0");
    } else {
      throw std::invalid_argument("unknown option " + word);
    }
  }
  return options;
}
