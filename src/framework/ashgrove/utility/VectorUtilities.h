#pragma once
#include "engine/base/Ref.h"
#include "engine/base/math/Vector.h"
#include "framework/ashgrove/utility/Direction.h"

namespace engine {
class Camera;
class Transform;
}  // namespace engine

namespace Ashgrove::Utility::VectorUtilities {

inline engine::Vector3 ToVector3(engine::Vector2 v) { return {v.x, v.y, 0}; }
inline engine::Vector3 ResetX(engine::Vector3 v) { return v.WithX(0); }
inline engine::Vector3 ResetY(engine::Vector3 v) { return v.WithY(0); }
inline engine::Vector3 ResetZ(engine::Vector3 v) { return v.WithZ(0); }
// Along the ground, and in the xy plane.
inline float FlatDistance(engine::Vector3 a, engine::Vector3 b) { return Distance(a.XZ(), b.XZ()); }
inline float FlatDistance2D(engine::Vector3 a, engine::Vector3 b) { return Distance(a.XY(), b.XY()); }

// On an arc that peaks `height` above the straight line. Outside 0..1 only the arc's drop goes on.
engine::Vector3 GetParabolaPoint(engine::Vector3 start, engine::Vector3 end, float height, float progress);
engine::Vector2 GetParabolaPoint(engine::Vector2 start, engine::Vector2 end, float height, float progress);
// The nearest point of the segment.
engine::Vector3 ProjectPointLine(engine::Vector3 point, engine::Vector3 lineStart, engine::Vector3 lineEnd);

// The centroid and the area of a polygon in the xz plane. Without an area, the centroid's x and z are not numbers.
engine::Vector3 GetGravityPoint(const std::vector<engine::Vector3>& vertices);
engine::Vector3 GetGravityPoint(const std::vector<engine::Vector3>& vertices, float& area);
float CalcSpace(const std::vector<engine::Vector3>& vertices);

// The edges count as inside, and so may what lies behind the camera.
bool InScreen(engine::Ref<engine::Transform> transform, engine::Ref<engine::Camera> camera);

// On the rim of a circle that faces along `direction`.
engine::Vector3 GetRandomPointInCirle(engine::Vector3 center, float radius, Direction direction);
engine::Vector3 GetRandomPointInSphere(engine::Vector3 center, float radius);

}  // namespace Ashgrove::Utility::VectorUtilities
