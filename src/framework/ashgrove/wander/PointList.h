#pragma once
#include "engine/scene/Component.h"

namespace Ashgrove::AI {

// The points of a closed route.
class PointList : public engine::Component {
 public:
  std::vector<engine::Vector3> points;
  engine::Vector3 relativeOffset;  // the route's origin in the world
  int next_point_index = 0;

  // In the world. Throws std::out_of_range.
  engine::Vector3 GetPoint(int index) const { return points.at(index) + relativeOffset; }
  engine::Vector3 NextPoint() const { return GetPoint(next_point_index); }

  DESCRIBED(PointList)
};

}  // namespace Ashgrove::AI
