#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace Quillet {

struct Address {
  std::string Host;  // a name, or an IP address without brackets
  uint16_t Port = 0;
  bool IsSecure = false;
  std::string Target = "/";  // path and query

  // Of an http, https, ws or wss URL. None for any other, and for one with blanks, control characters or a user name.
  static std::optional<Address> Parse(std::string_view url);
  // As the Host header has it.
  std::string Authority() const;
};

}  // namespace Quillet
