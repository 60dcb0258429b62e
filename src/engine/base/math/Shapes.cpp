/*
 * Box tests and reflection entries for the shapes. The box methods work on the Min and Max
 * corners, though Bounds stores centre and size.
 */
#include "engine/base/math/Shapes.h"

#include "engine/base/types/Describe.h"

namespace engine {

bool Bounds::Intersects(const Bounds& other) const {
  // A negative component is a gap on that axis. Boxes at 0..2 and 2..4 overlap by 0 and still
  // intersect.
  const Vector3 overlap = engine::Min(Max(), other.Max()) - engine::Max(Min(), other.Min());
  return overlap.x >= 0 && overlap.y >= 0 && overlap.z >= 0;
}

// A point inside the box comes back unchanged, apart from rounding.
Vector3 Bounds::ClosestPoint(Vector3 point) const { return engine::Min(engine::Max(point, Min()), Max()); }

void Bounds::Encapsulate(Vector3 point) { *this = Between(engine::Min(Min(), point), engine::Max(Max(), point)); }

DESCRIBE(Rect) {
  type.Fields<&Rect::x, &Rect::y, &Rect::Width, &Rect::Height>()
      .Constructor<float, float, float, float>()
      .Properties<&Rect::Min, &Rect::Max, &Rect::Size, &Rect::Center>()
      .Methods<&Rect::Contains>();
}

DESCRIBE(Bounds) {
  type.Fields<&Bounds::Center, &Bounds::Size>()
      .Constructor<Vector3, Vector3>()
      .Properties<&Bounds::Extents, &Bounds::Min, &Bounds::Max>()
      .Methods<&Bounds::Contains, &Bounds::Intersects, &Bounds::ClosestPoint>();
}

DESCRIBE(Ray) {
  type.Fields<&Ray::Origin, &Ray::Direction>().Constructor<Vector3, Vector3>().Methods<&Ray::GetPoint>();
}

}  // namespace engine
