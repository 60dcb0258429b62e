#pragma once
#include "engine/ui/RectTransform.h"

// Between screen pixels and rects. `camera` is the canvas's event camera: none for a canvas over the screen, whose
// world is the screen's pixels.
namespace engine::ScreenPoints {

// Where a pixel falls on the rect's plane; none when that is seen edge on or lies behind the camera.
Optional<Vector3> ToWorld(RectTransform& rect, Vector2 pixel, Ref<Camera> camera);
Optional<Vector2> ToLocal(RectTransform& rect, Vector2 pixel, Ref<Camera> camera);
bool IsInside(RectTransform& rect, Vector2 pixel, Ref<Camera> camera);
Vector2 FromWorld(Vector3 point, Ref<Camera> camera);

}  // namespace engine::ScreenPoints
