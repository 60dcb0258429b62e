#pragma once
#include "engine/scene/Component.h"

// Lets a missile's trail fade after the hit.
class HitDelayDestory : public engine::Component {
 public:
  // Parks the bullet after `delay` seconds, whole again and with `resetObj` shown.
  engine::Routine AutoDestory(float delay, engine::Ref<engine::SceneObject> resetObj,
                              engine::Ref<engine::SceneObject> bullet);

  DESCRIBED(HitDelayDestory)
};
