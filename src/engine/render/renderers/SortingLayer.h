#pragma once
#include <optional>
#include <string>

#include "engine/base/types/Described.h"

namespace engine {

// Blended things and canvases are drawn by sorting layer, then by order, then from far to near. Content writes the
// name. From back to front: "Default", "NormalUI", "Pop", "EffectUISort", "Guide", "Lock".
struct SortingLayer {
  int Rank = 0;

  static std::optional<SortingLayer> TryParse(std::string_view name);
  // An unknown name is reported, and gives "Default".
  static SortingLayer Named(std::string_view name);

  std::string Name() const;
  auto operator<=>(const SortingLayer&) const = default;

  DESCRIBED(SortingLayer)
};

}  // namespace engine
