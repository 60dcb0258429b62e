/*
 * Turns layer names into ranks and back by their place in one table, and registers both directions
 * as the type's text form.
 */
#include "engine/render/renderers/SortingLayer.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {
// The place is the rank, so "Pop" is 2; a new name in the middle shifts the ranks after it.
constexpr std::array<std::string_view, 6> Names = {"Default", "NormalUI", "Pop", "EffectUISort", "Guide", "Lock"};
}

std::optional<SortingLayer> SortingLayer::TryParse(std::string_view name) {
  const auto found = std::ranges::find(Names, name);
  if (found == Names.end()) return std::nullopt;
  return SortingLayer{static_cast<int>(found - Names.begin())};
}

SortingLayer SortingLayer::Named(std::string_view name) {
  const auto layer = TryParse(name);
  if (!layer) Log::Error("There is no sorting layer \"{0}\"", name);
  return layer.value_or(SortingLayer{});
}

// Rank is a plain number that may lie outside the table; the name is then empty.
std::string SortingLayer::Name() const { return std::string(Rank >= 0 && Rank < std::ssize(Names) ? Names[Rank] : ""); }

DESCRIBE(SortingLayer) {
  type.Fields<&SortingLayer::Rank>()
      .Text<&SortingLayer::TryParse, &SortingLayer::Name>()
      .Properties<&SortingLayer::Name>()
      .Methods<&SortingLayer::Named>();
}

}  // namespace engine
