#pragma once
#include "engine/base/math/Shapes.h"
#include "engine/physics/colliders/ColliderShape.h"
#include "engine/scene/Component.h"
#include "engine/scene/ComponentChecks.h"

namespace engine {

class RigidBody;

namespace physics {
class Proxy;
}

// The room that an object takes up: solid, or as a trigger, a volume that only reports who is inside.
//
// A trigger meets every other collider, whether or not one of them has a body; two solid ones meet when a body that is
// not kinematic carries one of them. Colliders of one object or one body never meet. Each fixed step raises one of
// enter, stay and exit for each pair, on the objects of both colliders and of their bodies, in the order in which the
// colliders were enabled. A collider that is disabled or destroyed leaves without an exit.
//
// Sizes are local and follow the transform's scale. One that is negative or not finite is refused with an error.
class Collider : public Component {
 public:
  float Friction = 0.6f;  // a pair has the mean of its two
  float Bounciness = 0;   // 0 to 1; a pair has the greater

  bool IsTrigger() const { return isTrigger_; }
  void SetTrigger(bool isTrigger);
  Vector3 Center() const { return center_; }
  void SetCenter(Vector3 center);

  // The enabled body of this object or of its nearest ancestor with one.
  Ref<RigidBody> AttachedBody() const;
  // Where it is now, enabled or not.
  Vector3 WorldCenter() const { return GetTransform().TransformPoint(center_); }
  Bounds WorldBounds() const;
  ColliderShape Shape() const { return ShapeAt(GetTransform().WorldScale()); }

  void OnParentChanged() override;

 protected:
  virtual ColliderShape ShapeAt(Vector3 scale) const = 0;
  virtual bool HasSoundSize() const = 0;

  void OnEnable() override;
  void OnDisable() override;

  // For the setters of whatever gives the shape.
  template <class T>
  void Reshape(T& measure, T value) {
    if (measure == value) return;
    std::swap(measure, value);
    if (!AcceptShape()) measure = value;
  }

 private:
  friend class physics::Proxy;

  bool AcceptShape();

  bool isTrigger_ = false;
  Vector3 center_;
  physics::Proxy* proxy_ = nullptr;  // while it takes part

  DESCRIBED(Collider)
};

// Two solid colliders that touch, as one of them sees it. On exit only the two colliders are filled in.
struct Collision {
  Ref<Collider> Own;
  Ref<Collider> Other;
  Vector3 Point;             // the deepest one
  Vector3 Normal;            // away from the other
  Vector3 RelativeVelocity;  // the other's less the own, before the impact

  SceneObject& OtherObject() const { return Other->Owner(); }

  DESCRIBED(Collision)
};

}  // namespace engine
