#pragma once
#include <string>

// The desktop's clipboard. Without a window the application has one of its own.
namespace engine::Clipboard {

std::string GetText();
void SetText(const std::string& text);

}  // namespace engine::Clipboard
