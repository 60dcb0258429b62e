#include "framework/game/values/Colors.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace GameHelper {

Color GetColorFromRgba(Vector4 rgba) { return {rgba.x / 255, rgba.y / 255, rgba.z / 255, rgba.w / 255}; }
Color GetColorFromRbgstr(std::string_view inputColor) { return Color::TryParse(inputColor).value_or(Color::Clear); }
Color HDRColorIntensity(Color color, float intensity) { return color * std::exp2(intensity); }

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&GetColorFromRgba, &GetColorFromRbgstr, &HDRColorIntensity>(); }

}  // namespace GameHelper
