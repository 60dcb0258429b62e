#pragma once
#include <memory>

#include "engine/render/device/RenderDevice.h"
#include "engine/render/gl/GlSurface.h"

namespace engine {

// The device that draws, with OpenGL 3.3.
std::unique_ptr<RenderDevice> MakeGlDevice(std::unique_ptr<GlSurface> surface);

}  // namespace engine
