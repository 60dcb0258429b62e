#include "framework/game/extensions/Numbers.h"

#include "engine/base/math/Quaternion.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace ExtensionMethods {

bool IsVaild(Vector3 vector) { return !(std::isinf(vector.x) && std::isinf(vector.y) && std::isinf(vector.z)); }

Vector3 Rotate(Vector3 source, Vector3 axis, float degrees) { return Quaternion::AngleAxis(degrees, axis) * source; }

Vector2 RotateByPos(Vector2 pos, Vector2 pivot, float radians) {
  const auto [dx, dy] = pos - pivot;
  const float cos = std::cos(radians), sin = std::sin(radians);
  return pivot + Vector2{dx * cos - dy * sin, dy * cos + dx * sin};
}

std::string CutPercent(std::string_view text) { return Text::Replace(text, "%", ""); }

float CutPercentValue(std::string_view text) { return static_cast<float>(Parse<int>(CutPercent(text))); }

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<&SetVector3Y, &FixV3ToFloor, &GetVector3XZ, &GetV3FromV2, &IsVaild, &Rotate, &RotateByPos>()
      .Methods<&RoundToInt, &CutPercent, &CutPercentValue>();
}

}  // namespace ExtensionMethods
