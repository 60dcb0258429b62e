#pragma once
#include <Recast.h>

#include <memory>
#include <stdexcept>

#include "engine/navigation/surface/Builder.h"

namespace engine::navigation {

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

inline void Require(bool succeeded, const char* step) {
  if (!succeeded) throw std::runtime_error(std::string("building a navigation mesh failed at ") + step);
}

// The sources as columns of solid cells, with the tops that are flat enough marked as walkable. The height 0 lies in
// the middle of a cell. None when no source is inside the box.
Owned<rcHeightfield> Voxelize(rcContext& context, const BuildInput& input);

}  // namespace engine::navigation
