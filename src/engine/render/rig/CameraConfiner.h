#pragma once
#include "engine/render/rig/VirtualCamera.h"

namespace engine {

class BoxCollider;

// Keeps the virtual camera inside a box, which may be turned, flat or disabled. A shake may still leave it.
class CameraConfiner : public CameraExtension {
 public:
  Ref<BoxCollider> BoundingVolume;

  void AfterStage(CameraStage stage, CameraState& state) override;

  DESCRIBED(CameraConfiner)
};

}  // namespace engine
