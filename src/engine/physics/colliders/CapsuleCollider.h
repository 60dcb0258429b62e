#pragma once
#include "engine/physics/Collider.h"

namespace engine {

DESCRIBED_ENUM(CapsuleAxis, X, Y, Z);

// The radius follows the greater of the two scales across the axis.
class CapsuleCollider : public Collider {
 public:
  float Radius() const { return radius_; }
  void SetRadius(float radius) { Reshape(radius_, radius); }
  // From tip to tip. Up to twice the radius, the capsule is a sphere.
  float Height() const { return height_; }
  void SetHeight(float height) { Reshape(height_, height); }
  CapsuleAxis Direction() const { return direction_; }
  void SetDirection(CapsuleAxis direction) { Reshape(direction_, direction); }

 private:
  ColliderShape ShapeAt(Vector3 scale) const override;
  bool HasSoundSize() const override { return IsSize(radius_) && IsSize(height_); }

  float radius_ = 0.5f;
  float height_ = 2;
  CapsuleAxis direction_ = CapsuleAxis::Y;

  DESCRIBED(CapsuleCollider)
};

}  // namespace engine
