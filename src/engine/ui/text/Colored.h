#pragma once
#include <string>

#include "engine/base/math/Color.h"

namespace engine {

// Between the tags (Markup.h) that give it that colour.
inline std::string Colored(const std::string& text, Color color) {
  return "<color=#" + color.ToHex() + ">" + text + "</color>";
}

}  // namespace engine
