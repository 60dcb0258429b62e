#pragma once
#include "framework/ashgrove/regions/RangeDetector.h"

namespace Ashgrove::Common {
inline namespace Helper {

// Whether a target is inside the figure of a detector, or of one that would stand at a transform or have a pose; the
// values are the detectors' fields. Without a target or a detector it is outside.
namespace RangeHelper {

using Place = engine::Ref<engine::Transform>;

bool InCircularRangeOf(Place target, engine::Ref<CircularRangeDetector> detector);
bool InCircularRangeOf(Place target, Place detector, float maxRange, float minRange, float height);
bool InCircularRangeOf(Place target, engine::Vector3 position, engine::Quaternion rotation, float maxRange,
                       float minRange, float height);

bool InSectorRangeOf(Place target, engine::Ref<SectorRangeDetector> detector);
bool InSectorRangeOf(Place target, Place detector, float maxRange, float minRange, float angle, float height);
bool InSectorRangeOf(Place target, engine::Vector3 position, engine::Quaternion rotation, float maxRange,
                     float minRange, float angle, float height);

bool InRectangleRangeOf(Place target, engine::Ref<RectangleRangeDetector> detector);
bool InRectangleRangeOf(Place target, Place detector, float width, float distance, float height);
bool InRectangleRangeOf(Place target, engine::Vector3 position, engine::Quaternion rotation, float width,
                        float distance, float height);

bool InTriangleRangeOf(Place target, engine::Ref<TriangleRangeDetector> detector);
bool InTriangleRangeOf(Place target, Place detector, float width, float distance, float height);
bool InTriangleRangeOf(Place target, engine::Vector3 position, engine::Quaternion rotation, float width, float distance,
                       float height);

// Whether the point's projection onto the triangle's plane is inside or on an edge.
bool IsPointInTriangle(engine::Vector3 p1, engine::Vector3 p2, engine::Vector3 p3, engine::Vector3 point);

}  // namespace RangeHelper
}  // namespace Helper
}  // namespace Ashgrove::Common
