#pragma once
#include "engine/scene/Component.h"

// Lets a pooled effect return by itself: ctrl->StartRoutine(ctrl->AutoRecycle()).
class EffectCtrl : public engine::Component {
 public:
  float LifeTime = 1;

  // A negative time stands for LifeTime. `resetAction` runs just before the object is parked.
  engine::Routine AutoRecycle(float lifeTime = -1, engine::Callback<> resetAction = nullptr);

  // Both add the component when it is missing. The second starts a copy from the pool.
  static void ParkAfter(engine::SceneObject& object, float seconds);
  static void PlayPooled(engine::Ref<engine::SceneObject> prefab, engine::Vector3 position, float scale, float seconds);

  DESCRIBED(EffectCtrl)
};
