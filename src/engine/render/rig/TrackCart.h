#pragma once
#include "engine/scene/Component.h"

namespace engine {

// Carries its object along a track while it is enabled. On the main camera it has the last word over a virtual camera.
class TrackCart : public Component {
 public:
  Ref<Transform> Track;  // its children are the waypoints, with the poses that the cart takes there
  bool Looped = false;
  float Speed = 0;     // units a second
  float Position = 0;  // units from the first waypoint

  // One frame's work, which the loop does.
  void Roll();

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(TrackCart)
};

}  // namespace engine
