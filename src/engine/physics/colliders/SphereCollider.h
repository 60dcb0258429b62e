#pragma once
#include "engine/physics/Collider.h"

namespace engine {

// Stays a sphere under an uneven scale: the greatest of the three counts.
class SphereCollider : public Collider {
 public:
  float Radius() const { return radius_; }
  void SetRadius(float radius) { Reshape(radius_, radius); }

 private:
  ColliderShape ShapeAt(Vector3 scale) const override;
  bool HasSoundSize() const override { return IsSize(radius_); }

  float radius_ = 0.5f;

  DESCRIBED(SphereCollider)
};

}  // namespace engine
