#pragma once
#include "engine/base/math/Color.h"
#include "engine/base/math/Vector.h"

namespace GameHelper {

// From channels in 0..255.
engine::Color GetColorFromRgba(engine::Vector4 rgba);
// Transparent black when the text is no colour.
engine::Color GetColorFromRbgstr(std::string_view inputColor);
// Each step of intensity doubles all four channels.
engine::Color HDRColorIntensity(engine::Color color, float intensity);

}  // namespace GameHelper
