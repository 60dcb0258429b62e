#include "net/protocol/transport/Escapes.h"

#include "engine/base/text/Format.h"

namespace Quillet::Http {
namespace {

bool IsEscape(std::string_view text) {
  const auto isDigit = [](uint8_t c) { return std::isxdigit(c) != 0; };
  return text.size() >= 3 && text[0] == '%' && isDigit(text[1]) && isDigit(text[2]);
}

std::string Escape(std::string_view text, std::string_view keptMarks, bool keepsEscapes) {
  std::string escaped;
  for (size_t i = 0; i < text.size(); ++i) {
    const uint8_t c = text[i];
    const bool isKept = (c < 0x80 && std::isalnum(c)) || keptMarks.find(text[i]) != keptMarks.npos;
    if (isKept || (keepsEscapes && IsEscape(text.substr(i)))) {
      escaped += text[i];
    } else {
      escaped += engine::Format("%{0:X2}", int{c});
    }
  }
  return escaped;
}

}  // namespace

std::string EscapeUrl(std::string_view url) { return Escape(url, "-._~:/?#[]@!$&'()*+,;=\t\r\n", true); }
std::string EscapePath(std::string_view path) { return Escape(path, "-._~/", false); }

std::string Unescape(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const bool isEscape = IsEscape(text);
    plain += isEscape ? static_cast<char>(std::stoi(std::string(text.substr(1, 2)), nullptr, 16)) : text[0];
    text.remove_prefix(isEscape ? 3 : 1);
  }
  return plain;
}

}  // namespace Quillet::Http
