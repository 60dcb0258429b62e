#pragma once
// Operations on vectors, numbers and their texts.
#include "engine/base/math/Vector.h"

namespace ExtensionMethods {

inline engine::Vector3 SetVector3Y(engine::Vector3 vector, float y) { return vector.WithY(y); }
inline engine::Vector3 FixV3ToFloor(engine::Vector3 vector, float height) { return vector.WithY(height); }
inline engine::Vector2 GetVector3XZ(engine::Vector3 vector) { return vector.XZ(); }
inline engine::Vector3 GetV3FromV2(engine::Vector2 vector) { return {vector.x, 0, vector.y}; }

// False only when all three components are infinite, as they are after a failed navigation sample.
bool IsVaild(engine::Vector3 vector);
engine::Vector3 Rotate(engine::Vector3 source, engine::Vector3 axis, float degrees);
// Counter-clockwise.
engine::Vector2 RotateByPos(engine::Vector2 pos, engine::Vector2 pivot, float radians);

inline int RoundToInt(float value) { return engine::RoundHalfEven(value); }
std::string CutPercent(std::string_view text);
// "15%" gives 15. Throws FormatError unless the rest is a whole number.
float CutPercentValue(std::string_view text);

}  // namespace ExtensionMethods
