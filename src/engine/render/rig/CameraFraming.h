#pragma once
#include "engine/scene/Component.h"

namespace engine {

// Moves the virtual camera beside it, without turning it, so that what it follows shows at one place of the screen.
class CameraFraming : public Component {
 public:
  float ScreenX = 0.5f;       // from the left
  float ScreenY = 0.5f;       // from the top
  float CameraDistance = 10;  // along the camera's forward axis
  Vector3 Damping;            // seconds to catch up, along the camera's own axes

  // `halfView` is half of what the camera sees at its distance.
  Vector3 Ideal(Vector3 target, Quaternion rotation, Vector2 halfView) const;
  // This frame's step towards that.
  Vector3 Approach(Vector3 from, Vector3 target, Quaternion rotation, Vector2 halfView) const;

  DESCRIBED(CameraFraming)
};

}  // namespace engine
