#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/math/Vector.h"

namespace engine {
class Transform;
}

namespace GameHelper {

template <class T>
requires std::is_arithmetic_v<T> T Add(T a, T b) { return a + b; }
template <class T>
requires std::is_arithmetic_v<T> T Minus(T a, T b) { return a - b; }

// Rounds the number as it is printed, with halves away from zero.
int FloorHalfToInt(float value);
// The real roots of a x² + b x + c; of two, the one with the added square root first.
std::vector<float> CalQuadraticEquation(float a, float b, float c);

// The point of an arc that peaks `height` above the straight line. Outside 0..1 only the arc's drop goes on.
engine::Vector3 Parabola(engine::Vector3 start, engine::Vector3 end, float height, float t);
bool IsRight(engine::Vector3 forward, engine::Vector3 other);
// Zero without points.
engine::Vector3 CalculateCenterByPoints(const std::vector<engine::Ref<engine::Transform>>& points, bool ignoreY);
engine::Vector3 RotatePointAroundPivot(engine::Vector3 point, engine::Vector3 pivot, engine::Vector3 euler);

}  // namespace GameHelper
