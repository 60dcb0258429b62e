#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "engine/base/math/Color.h"

namespace engine {

// The game's colours by role: the built-in resource "Palette". Content and a label's <color> tag may name a role
// wherever they may write a colour. A number behind it is the alpha: "Accent 0.3".
class Palette : public Asset {
 public:
  Dictionary<std::string, Color> Colors;

  // A role, or a colour written in any other way.
  static std::optional<Color> Find(std::string_view text);
  // An unknown role is reported, and glares.
  static Color Of(std::string_view role);

  DESCRIBED(Palette)
};

}  // namespace engine
