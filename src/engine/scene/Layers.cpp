/*
 * Gives layer names their numbers in the order of first use and turns lists of names into bit
 * masks. Parsing a mask goes through IndexOf, so a name met there for the first time takes a
 * number as well.
 */
#include "engine/scene/Layers.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

std::vector<std::string>& Names() {
  static std::vector<std::string> names{"Default"};
  return names;
}

}  // namespace

int Layers::IndexOf(std::string_view name) {
  const auto index = static_cast<int>(std::ranges::find(Names(), name) - Names().begin());
  // A known name lies at 31 at most, so 32 means a new name with the list full.
  if (index == Count) throw std::length_error("no number is left for the layer " + std::string(name));
  if (index == std::ssize(Names())) Names().emplace_back(name);
  return index;
}

std::string Layers::NameOf(int layer) { return layer >= 0 && layer < std::ssize(Names()) ? Names()[layer] : ""; }

LayerMask LayerMask::Of(std::initializer_list<std::string_view> names) {
  LayerMask mask = Nothing;
  for (const std::string_view name : names) mask.Bits |= 1u << Layers::IndexOf(name);
  return mask;
}

std::optional<LayerMask> LayerMask::TryParse(std::string_view text) {
  const bool allBut = text.starts_with('~');
  LayerMask mask = Nothing;
  // The bool counts as 1 and skips the tilde. With Bullets on layer 1, "~Bullets" gives ~2u.
  for (const std::string& name : Text::Split(text.substr(allBut), ",", Text::EmptyParts::Drop))
    mask = mask | Of({Text::Trim(name)});
  return allBut ? ~mask : mask;
}

DESCRIBE(LayerMask) {
  type.Fields<&LayerMask::Bits>()
      .Text<&LayerMask::TryParse>()
      .State<&LayerMask::All, &LayerMask::Nothing>()
      .Methods<&LayerMask::TryParse, &LayerMask::Contains>();
}

DESCRIBE_NAMESPACE(engine::Layers) { type.Methods<&Layers::IndexOf, &Layers::NameOf>(); }

}  // namespace engine
