#pragma once
#include <string>

namespace engine::Browser {

// Shows a web page in the user's browser. Any address but one of "http://" or "https://" is refused with an error,
// since the desktop would open files and programs too. False also without a desktop, with a warning.
bool Open(const std::string& url);

}  // namespace engine::Browser
