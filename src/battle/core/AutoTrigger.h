#pragma once
#include "engine/scene/Component.h"

// Hands its object's trigger reports to callbacks.
class AutoTrigger : public engine::Component {
 public:
  using Action = engine::Callback<engine::Ref<engine::Collider>>;

  Action onTriggerEnter;
  Action onTriggerStay;
  Action onTriggerExit;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

  DESCRIBED(AutoTrigger)
};
