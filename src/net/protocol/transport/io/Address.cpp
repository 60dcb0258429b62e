#include "net/protocol/transport/io/Address.h"

#include <algorithm>

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

using namespace engine;

namespace Quillet {

static uint16_t DefaultPort(bool isSecure) { return isSecure ? 443 : 80; }

std::optional<Address> Address::Parse(std::string_view url) {
  const size_t schemeEnd = url.find("://");
  if (schemeEnd == url.npos || std::ranges::any_of(url, [](uint8_t c) { return c <= ' ' || c == 0x7F; })) return {};
  const std::string scheme = Text::ToLower(url.substr(0, schemeEnd));
  Address address{.IsSecure = scheme == "https" || scheme == "wss"};
  if (!address.IsSecure && scheme != "http" && scheme != "ws") return {};
  url.remove_prefix(schemeEnd + 3);

  std::string_view host = url.substr(0, url.find_first_of("/?"));
  const std::string_view target = url.substr(host.size());
  address.Target = (target.starts_with('/') ? "" : "/") + std::string(target);

  address.Port = DefaultPort(address.IsSecure);
  if (const size_t colon = host.rfind(':'); colon != host.npos && !host.ends_with(']')) {
    address.Port = TryParse<uint16_t>(host.substr(colon + 1)).value_or(0);
    host = host.substr(0, colon);
  }
  if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
  if (host.empty() || Text::Contains(host, "@") || address.Port == 0) return {};
  address.Host = host;
  return address;
}

std::string Address::Authority() const {
  const std::string host = Text::Contains(Host, ":") ? '[' + Host + ']' : Host;
  return Port == DefaultPort(IsSecure) ? host : Format("{0}:{1}", host, Port);
}

}  // namespace Quillet
