/*
 * Small value types for a rectangle, an axis-aligned box and a ray. Corners and centres are
 * computed on each call from the stored fields, so changing a field needs no further update.
 */
#pragma once
#include "engine/base/math/Vector.h"

namespace engine {

// From its corner of least x and y.
struct Rect {
  float x = 0, y = 0, Width = 0, Height = 0;

  Vector2 Min() const { return {x, y}; }
  Vector2 Max() const { return {x + Width, y + Height}; }
  Vector2 Size() const { return {Width, Height}; }
  Vector2 Center() const { return Min() + Size() / 2; }
  // Half-open: with x 0 and Width 10, 0 is inside and 10 is not, so rectangles side by side don't
  // share a point.
  bool Contains(Vector2 point) const {
    return point.x >= x && point.x < x + Width && point.y >= y && point.y < y + Height;
  }
  bool operator==(const Rect&) const = default;

  DESCRIBED(Rect)
};

// A box along the axes. Its faces belong to it.
struct Bounds {
  Vector3 Center;
  Vector3 Size;

  static Bounds Between(Vector3 least, Vector3 most) { return {(least + most) / 2, most - least}; }

  Vector3 Extents() const { return Size / 2; }
  Vector3 Min() const { return Center - Extents(); }
  Vector3 Max() const { return Center + Extents(); }
  // Treats the point as a box of size zero.
  bool Contains(Vector3 point) const { return Intersects({point, {}}); }
  bool Intersects(const Bounds& other) const;
  Vector3 ClosestPoint(Vector3 point) const;
  void Encapsulate(Vector3 point);
  bool operator==(const Bounds&) const = default;

  DESCRIBED(Bounds)
};

struct Ray {
  Vector3 Origin;
  Vector3 Direction = Vector3::Forward;

  // Normalizes so that `distance` is a true length; a zero Direction yields Origin.
  Vector3 GetPoint(float distance) const { return Origin + Direction.Normalized() * distance; }

  DESCRIBED(Ray)
};

}  // namespace engine
