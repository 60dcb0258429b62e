#pragma once
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "framework/core/Holder.h"

struct ObjectRecycledEvent;

// Makes a bullet grow for the first ten seconds of its flight.
class BulletAmplification : public Holder<> {
 public:
  float initSize = 1;
  float AmplificationPerSecond = 1.5f;  // a factor
  engine::Vector3 OriginalSize;

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override { Shrink(); }

 private:
  void OnRecycled(const ObjectRecycledEvent& event);
  void Shrink();

  engine::Tween growth_;

  DESCRIBED(BulletAmplification)
};
