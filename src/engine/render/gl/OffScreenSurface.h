#pragma once
#include <memory>

#include "engine/render/gl/GlSurface.h"

namespace engine {

// A context that needs no display. Throws std::runtime_error.
std::unique_ptr<GlSurface> OpenOffScreenSurface();

}  // namespace engine
