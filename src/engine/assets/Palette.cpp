#include "engine/assets/Palette.h"

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

namespace engine {

std::optional<Color> Palette::Find(std::string_view text) {
  if (const std::optional<Color> plain = Color::TryParse(text)) return plain;
  const size_t blank = text.find(' ');
  const std::string role(text.substr(0, blank));
  const Ref<Palette> palette = Assets::Load<Palette>("Resources/Palette.asset");
  if (!palette || !palette->Colors.Contains(role)) return std::nullopt;
  const Color color = palette->Colors.At(role);
  if (blank == text.npos) return color;
  const auto alpha = TryParse<float>(text.substr(blank + 1));
  return alpha ? std::optional(color.WithAlpha(*alpha)) : std::nullopt;
}

Color Palette::Of(std::string_view role) {
  const std::optional<Color> color = Find(role);
  if (!color) Log::Error("The palette has no colour \"{0}\"", role);
  return color.value_or(Color::Magenta);
}

DESCRIBE(Palette) { type.Inherits<Asset>().Fields<&Palette::Colors>().Methods<&Palette::Of>(); }

}  // namespace engine
