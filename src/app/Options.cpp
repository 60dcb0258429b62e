#include "app/Options.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

namespace {

uint16_t PortOf(const std::string& text) {
  const int port = engine::TryParse<int>(text).value_or(0);
  return port > 0 && port <= UINT16_MAX ? port : throw std::invalid_argument("a port is a number from 1 to 65535");
}

Options::Address AddressOf(std::string_view text) {
  constexpr std::string_view Secure = "https://";
  const bool usesTls = text.starts_with(Secure);
  if (usesTls) text.remove_prefix(Secure.size());
  // An IPv6 address has brackets around its colons.
  const size_t hostEnd = std::min(text.find(':', text.starts_with('[') ? text.find(']') : 0), text.size());
  const std::string host(text.substr(0, hostEnd));
  const std::vector<std::string> ports = engine::Text::Split(text.substr(hostEnd), ":");
  if (host.empty() || (ports.size() != 1 && ports.size() != 3))
    throw std::invalid_argument("--server needs HOST or HOST:HTTP:SOCKET, with or without https://");
  if (ports.size() == 1) return {.Host = host, .UsesTls = usesTls};
  return {host, PortOf(ports[1]), PortOf(ports[2]), usesTls};
}

}  // namespace

Options Options::Parse(const std::vector<std::string>& words) {
  Options options;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto value = [&] {
      return ++i < words.size() ? words[i] : throw std::invalid_argument(word + " needs a value");
    };
    if (word == "--help") {
      options.Help = true;
    } else if (word == "--account") {
      options.Account = value();
    } else if (word == "--server") {
      options.Server = AddressOf(value());
    } else if (word == "--offline") {
      options.Offline = true;
    } else if (word == "--log") {
      options.Log = true;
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
    } else if (word == "--pictures") {
      options.Pictures = value();
      if (options.Pictures.empty()) throw std::invalid_argument("--pictures needs a folder");
    } else if (word == "--count") {
      options.Count = engine::TryParse<int>(value());
      if (options.Count.value_or(0) < 1) throw std::invalid_argument("--count needs a whole number from 1 on");
    } else if (word == "--seconds") {
      options.Seconds = engine::TryParse<double>(value()).value_or(0);
      if (!(options.Seconds > 0)) throw std::invalid_argument("--seconds needs a number above 0");
    } else {
      throw std::invalid_argument("unknown option " + word);
    }
  }
  if (options.Offline && options.Server) throw std::invalid_argument("--offline plays without a server");
  return options;
}
