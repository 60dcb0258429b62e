/*
 * Registers the route component with the type system, its points and origin as fields and its
 * index as state.
 */
#include "framework/ashgrove/wander/PointList.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::AI {

DESCRIBE(PointList) {
  type.Inherits<Component>()
      .Fields<&PointList::points, &PointList::relativeOffset>()
      .State<&PointList::next_point_index>()
      .Properties<&PointList::NextPoint>()
      .Methods<&PointList::GetPoint>();
}

}  // namespace Ashgrove::AI
