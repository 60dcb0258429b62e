#pragma once
#include "engine/scene/Component.h"

namespace Ashgrove::Common {

// An area as it stands in the world at one moment: plain values, for any thread.
struct AreaShape {
  std::vector<engine::Vector2> Corners;  // x and z
  float Bottom = 0, Top = 0;

  bool Contains(engine::Vector3 point) const;
};

// An upright prism that AreaListeners enter and leave while it is enabled. It follows its object's position, but
// neither its rotation nor its scale.
//
//   - Area: {AreaName: Dock, Vertexs: [[0, 0], [4, 0], [4, 3]], Height: 2}
class Area : public engine::Component {
 public:
  std::string AreaName;
  bool UseWorldSpace = false;            // then the object's position plays no part either
  std::vector<engine::Vector2> Vertexs;  // x and z, in their order
  float Height = 0;

  AreaShape Shape() const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(Area)
};

}  // namespace Ashgrove::Common
