#pragma once
#include <memory>

#include "engine/base/math/Shapes.h"
#include "engine/navigation/NavSettings.h"
#include "engine/navigation/NavSource.h"

namespace engine::navigation {

class Surface;

struct BuildInput {
  std::vector<NavSource> Sources;
  Bounds Box;
  NavSettings Settings;

  // What is wrong with it, or none.
  const char* Fault() const;
  bool operator==(const BuildInput&) const = default;
};

// On any thread, from a sound input. None when nothing is walkable. Throws std::runtime_error.
std::unique_ptr<Surface> BuildSurface(const BuildInput& input);

}  // namespace engine::navigation
