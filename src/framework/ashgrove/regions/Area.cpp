/*
 * Builds an area's outline in world coordinates and tests points against it by counting edge
 * crossings along x.
 */
#include "framework/ashgrove/regions/Area.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/regions/AreaManager.h"

using namespace engine;

namespace Ashgrove::Common {

bool AreaShape::Contains(Vector3 point) const {
  if (point.y < Bottom || point.y > Top) return false;
  // Crossings are counted to both sides, so that a point on an edge is inside by the other side's count.
  int left = 0, right = 0;
  for (size_t i = 0; i < Corners.size(); ++i) {
    const Vector2 from = Corners[i], to = Corners[(i + 1) % Corners.size()];
    // One end counts as below when level with the point, the other must be above. A corner shared
    // by two edges is so not counted twice, and level edges, which would divide by zero below, are
    // skipped.
    if ((from.y <= point.z) == (to.y <= point.z)) continue;
    // For the corners (0, 0), (4, 0), (4, 3) and z = 1 the crossings are at x = 4 and x = 4/3, so
    // x = 2 has one on each side.
    const float x = from.x + (point.z - from.y) * (to.x - from.x) / (to.y - from.y);
    left += x < point.x;
    right += x > point.x;
  }
  return left % 2 == 1 || right % 2 == 1;
}

AreaShape Area::Shape() const {
  const Vector3 offset = UseWorldSpace ? Vector3::Zero : GetTransform().Position();
  AreaShape shape{Vertexs, offset.y, offset.y + Height};
  for (Vector2& corner : shape.Corners) corner += offset.XZ();
  return shape;
}

void Area::OnEnable() { AreaManager::I()->RegistArea(this); }

void Area::OnDisable() {
  if (const Ref<AreaManager> manager = AreaManager::Existing()) manager->RemoveArea(this);
}

DESCRIBE(Area) {
  type.Inherits<Component>().Fields<&Area::AreaName, &Area::UseWorldSpace, &Area::Vertexs, &Area::Height>();
}

}  // namespace Ashgrove::Common
