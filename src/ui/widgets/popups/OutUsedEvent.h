#pragma once
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"

// Two short effects for layouts and clips to call.
class OutUsedEvent : public engine::Component {
 public:
  float initTime = 0.5f;
  engine::Ease initEase = engine::Ease::OutCubic;
  float initValue = 10;
  bool PlaysWhenEnabled = false;  // the first of the two

  // Deactivates the object in the end.
  void SizeUpAndFadeOut();
  // The meshes below flare up and die down; with 0 they are put out.
  void Grow(float damageDownPercent);

 protected:
  void OnEnable() override;

  DESCRIBED(OutUsedEvent)
};
