/*
 * Brings Bullet's copy of a collider up to date with the engine's: role, then shape, layer and
 * pose. On the way the steps gather in changes_ whether the pairs have to be found anew, and
 * Update hands that answer to its caller, who then takes the proxy out of the broadphase with
 * Leave.
 */
#include "engine/physics/world/Proxy.h"

#include "engine/physics/RigidBody.h"
#include "engine/physics/world/Shapes.h"

namespace engine::physics {

Proxy::Proxy(Collider& source, uint32_t serial)
    : Source(source), Owner(source.Owner()), Serial(serial), place_(source.GetTransform()) {
  source.proxy_ = this;
}

void Proxy::Leave(btCollisionWorld& world) {
  if (getBroadphaseHandle()) world.removeCollisionObject(this);
}

bool Proxy::Update() {
  const Vector3 scale = place_.WorldScale();
  if (Has(Change::Role)) UpdateRole();
  if (Has(Change::Shape) || scale != scale_) UpdateShape(scale);
  // exchange gives the old layer. Layer starts at -1, so a first Update notes new partners.
  if (std::exchange(Layer, Owner.Layer()) != Owner.Layer()) Note(Change::Partners);
  setWorldTransform(btTransform(ToBullet(place_.Rotation()), ToBullet(place_.TransformPoint(center_))));
  version_ = place_.WorldVersion();

  const bool hasNewPartners = Has(Change::Partners);
  changes_ = 0;
  return hasNewPartners;
}

void Proxy::UpdateRole() {
  const auto before = std::tuple(IsTrigger, IsDynamic, Body);
  IsTrigger = Source.IsTrigger();
  Body = Source.AttachedBody();
  IsDynamic = !IsTrigger && Body && !Body->IsKinematic();
  if (before != std::tuple(IsTrigger, IsDynamic, Body)) Note(Change::Partners);
}

void Proxy::UpdateShape(Vector3 scale) {
  scale_ = scale;
  center_ = Source.center_;
  Shape = Source.ShapeAt(scale);
  std::unique_ptr<btCollisionShape> made = MakeShape(Shape);
  // Bullet chooses a pair's algorithm by the two shape types, so a sphere that becomes a capsule
  // has to be paired again, while a mere change of size does not.
  if (shape_ && shape_->getShapeType() != made->getShapeType()) Note(Change::Partners);
  shape_ = std::move(made);
  setCollisionShape(shape_.get());
  // Never static: Bullet passes over pairs of static objects.
  setCollisionFlags(shape_->getShapeType() == TRIANGLE_MESH_SHAPE_PROXYTYPE ? CF_CUSTOM_MATERIAL_CALLBACK : 0);
  WasReshaped = true;
}

}  // namespace engine::physics
