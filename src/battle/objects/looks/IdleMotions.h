#pragma once
// Endless motions of effects and ornaments.
#include "engine/scene/Component.h"

// Swings one of its world coordinates about 0, once in 2π seconds whatever `frequency` is.
class ProjectileSwing : public engine::Component {
 public:
  DESCRIBED_ENUM(Axis, X, Y, Z);

  Axis axis = Axis::X;
  float offsetValue = 1;
  float frequency = 1;
  float timer = 0;

 protected:
  void OnStart() override { timer = 0; }
  void OnFixedStep() override;

  DESCRIBED(ProjectileSwing)
};

// Lies flat and turns slowly.
class Rotate_self : public engine::Component {
 public:
  float num = 0;  // its angle

 protected:
  void OnFrame() override;

  DESCRIBED(Rotate_self)
};

// Turns about the world's up axis.
class RotateSeeker : public engine::Component {
 public:
  float Speed = 20;  // degrees a second

 protected:
  void OnFrame() override;

  DESCRIBED(RotateSeeker)
};
