#pragma once
#include <BulletCollision/CollisionDispatch/btCollisionWorld.h>
#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <memory>
#include <span>

#include "engine/physics/Collider.h"
#include "engine/physics/world/Conversions.h"

namespace engine::physics {

class Swarm;

// What a proxy cannot see by itself. It notices a new pose, scale and layer.
enum class Change : uint8_t {
  Shape = 1,
  Role = 2,      // its trigger flag or its body
  Partners = 4,  // whom it may meet
};

// An enabled collider as Bullet knows it. Each has its own, also when several share a body, so that filters, rays and
// contacts always concern one collider.
class Proxy : public btCollisionObject {
 public:
  Proxy(Collider& source, uint32_t serial);
  ~Proxy() override { Source.proxy_ = nullptr; }

  static Proxy* Of(const Collider& collider) { return collider.proxy_; }
  static const Proxy& Of(const btCollisionObject* object) { return *static_cast<const Proxy*>(object); }
  static const Proxy& Of(const btBroadphaseProxy* handle) {
    return Of(static_cast<const btCollisionObject*>(handle->m_clientObject));
  }

  void Note(Change change) { changes_ |= static_cast<uint8_t>(change); }
  bool HasChanges() const { return changes_ != 0; }
  bool IsStale() const { return changes_ || version_ != place_.WorldVersion() || Layer != Owner.Layer(); }
  // Catches up with the collider. True when it may now meet others than before, or in another way.
  bool Update();
  // For a walk over thousands, which otherwise spends its time waiting for memory.
  void Prefetch() const {
    __builtin_prefetch(&Owner);
    __builtin_prefetch(&place_);
    __builtin_prefetch(&getWorldTransform());
    __builtin_prefetch(getBroadphaseHandle());
    __builtin_prefetch(shape_.get());
  }
  void Leave(btCollisionWorld& world);

  Collider& Source;
  SceneObject& Owner;
  const uint32_t Serial;  // counts the enablings of all colliders
  size_t Index = 0;       // in the world's list of all
  Swarm* Home = nullptr;  // none: it belongs in Bullet's tree
  size_t HomeIndex = 0;   // in the swarm, or in the world's list of those in the tree

  // As of the last Update.
  int Layer = -1;
  bool IsTrigger = false;
  bool IsDynamic = false;    // solid, and carried by a body that is not kinematic
  bool WasReshaped = false;  // since the last step
  Ref<RigidBody> Body;
  ColliderShape Shape;

 private:
  bool Has(Change change) const { return changes_ & static_cast<uint8_t>(change); }
  void UpdateRole();
  void UpdateShape(Vector3 scale);

  const Transform& place_;
  uint32_t version_ = 0;
  uint8_t changes_ = 0;
  Vector3 scale_, center_;
  std::unique_ptr<btCollisionShape> shape_;
};

// The contact points of all pairs that are near each other.
inline std::span<btPersistentManifold*> ManifoldsOf(btDispatcher& dispatcher) {
  return {dispatcher.getInternalManifoldPointer(), static_cast<size_t>(dispatcher.getNumManifolds())};
}

}  // namespace engine::physics
