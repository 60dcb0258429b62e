#pragma once
#include "engine/scene/Component.h"

namespace engine {

struct PointerHit {
  Ref<SceneObject> Target;
  Ref<Camera> EventCamera;

  DESCRIBED(PointerHit)
};

// On a canvas's object: while it is enabled, the pointer can hit that canvas's graphics. A canvas that overrides the
// sorting needs one of its own.
class PointerRaycaster : public Component {
 public:
  // On all canvases, nearest first.
  static std::vector<PointerHit> HitsAt(Vector2 pixel);
  // The first of them, or one without a target. It allocates nothing, as the pointer asks in every frame.
  static PointerHit NearestAt(Vector2 pixel);

  DESCRIBED(PointerRaycaster)
};

}  // namespace engine
