/*
 * Keeps a box's full edge lengths before scaling; a new size goes through Reshape, and ShapeAt
 * makes the shape for a given scale.
 */
#pragma once
#include "engine/physics/Collider.h"

namespace engine {

class BoxCollider : public Collider {
 public:
  Vector3 Size() const { return size_; }
  void SetSize(Vector3 size) { Reshape(size_, size); }

 private:
  ColliderShape ShapeAt(Vector3 scale) const override;
  bool HasSoundSize() const override { return IsSize(size_); }

  Vector3 size_ = Vector3::One;

  DESCRIBED(BoxCollider)
};

}  // namespace engine
