#pragma once
#include "engine/scene/Component.h"

// Holds the player in place, by buffs of the scripts: when its trigger is touched, or when a ring asks for it.
class ImmobilizeComponent : public engine::Component {
 public:
  float time = 0;  // seconds, for a touch

  // A dashing player cannot be held.
  void SetPlayerImmobilize(float immTime);
  void OnTriggerEnter(engine::Collider& other) override;

  DESCRIBED(ImmobilizeComponent)
};
