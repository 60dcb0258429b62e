#pragma once
#include "engine/scene/Component.h"

// A pooled flash that is stretched from one object to another. Its template is one unit long, along its facing.
class ChainLightningComponent : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> StartObj, EndObj;
  float LifeTime = 0;

  // It returns to the pool after that many seconds.
  void Init(engine::Ref<engine::SceneObject> start, engine::Ref<engine::SceneObject> end, float lifeTime);

 protected:
  void OnFrame() override;
  void OnDisable() override;

 private:
  engine::Routine Live();

  DESCRIBED(ChainLightningComponent)
};
