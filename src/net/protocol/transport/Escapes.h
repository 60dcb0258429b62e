#pragma once
#include <string>

namespace Quillet::Http {

// For a URL that was put together as plain text: what none may hold becomes "%XX". Escapes in it stay.
std::string EscapeUrl(std::string_view url);
// For a plain text as a path in a URL, and back.
std::string EscapePath(std::string_view path);
std::string Unescape(std::string_view text);

}  // namespace Quillet::Http
