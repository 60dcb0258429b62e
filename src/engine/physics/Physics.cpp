/*
 * The public face of the physics world: ray casts, the rules for who ignores whom, and gravity.
 * The functions hold no state of their own but read and change the World that World::Get gives.
 * Rays go through physics::CastRay, whose hits are copied out for the caller. A changed ignore
 * rule is followed by a touch of the colliders concerned, so that the world looks at their pairs
 * again.
 */
#include "engine/physics/Physics.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/world/Rays.h"
#include "engine/physics/world/World.h"

namespace engine {

using physics::World;

std::optional<RaycastHit> Physics::Raycast(Ray ray, float maxDistance, LayerMask layers) {
  RaycastHit hit;
  // The single hit serves as a buffer of one, which receives the nearest.
  if (RaycastInto(ray, {&hit, 1}, maxDistance, layers) == 0) return std::nullopt;
  return hit;
}

std::vector<RaycastHit> Physics::RaycastAll(Ray ray, float maxDistance, LayerMask layers) {
  const std::span<const RaycastHit> hits = physics::CastRay(ray, maxDistance, layers);
  // CastRay gives a view, so the hits are copied into a vector that the caller owns.
  return {hits.begin(), hits.end()};
}

int Physics::RaycastInto(Ray ray, std::span<RaycastHit> buffer, float maxDistance, LayerMask layers) {
  const std::span<const RaycastHit> hits = physics::CastRay(ray, maxDistance, layers);
  // Five hits and a buffer of three give 3, and an empty buffer gives 0. Entries past the count
  // keep their old content.
  const size_t count = std::min(hits.size(), buffer.size());
  std::copy_n(hits.begin(), count, buffer.begin());
  return static_cast<int>(count);
}

void Physics::SyncTransforms() { World::Get().SyncAll(); }

bool Physics::RaysHitTriggers() { return World::Get().RaysHitTriggers; }
void Physics::SetRaysHitTriggers(bool hit) { World::Get().RaysHitTriggers = hit; }

void Physics::IgnoreLayerCollision(int layer, int otherLayer, bool ignore) {
  if (!LayerMask::All.Contains(layer) || !LayerMask::All.Contains(otherLayer)) {
    return Log::Error("{0} and {1} are not both numbers of layers", layer, otherLayer);
  }
  // The touch is needed only if the filter reports a change. One layer is enough, since every pair
  // concerned has a collider in it.
  if (World::Get().Filter.IgnoreLayers(layer, otherLayer, ignore)) World::Get().TouchLayer(layer);
}

bool Physics::IsLayerCollisionIgnored(int layer, int otherLayer) {
  // A first number that is no layer gives false without an error, and is never used to look up a
  // mask.
  return LayerMask::All.Contains(layer) && World::Get().Filter.IgnoredBy(layer).Contains(otherLayer);
}

void Physics::IgnoreCollision(const Collider& collider, const Collider& other, bool ignore) {
  physics::Proxy* proxy = physics::Proxy::Of(collider);
  // The rule is recorded even while the collider has no proxy; there is then nothing to touch.
  if (World::Get().Filter.IgnorePair(collider, other, ignore) && proxy) {
    World::Get().Touch(*proxy, physics::Change::Partners);
  }
}

bool Physics::IsCollisionIgnored(const Collider& collider, const Collider& other) {
  return World::Get().Filter.IsPairIgnored(collider, other);
}

Vector3 Physics::Gravity() { return World::Get().Bodies.Gravity; }

void Physics::SetGravity(Vector3 gravity) {
  if (!gravity.IsFinite()) return Log::Error("The gravity must be finite");
  World::Get().Bodies.Gravity = gravity;
}

DESCRIBE(RaycastHit) {
  type.Fields<&RaycastHit::Collider, &RaycastHit::Point, &RaycastHit::Normal, &RaycastHit::Distance>()
      .Properties<&RaycastHit::Owner>()
      .Property<&RaycastHit::GetTransform>("Transform");
}

DESCRIBE_NAMESPACE(engine::Physics) {
  using namespace Physics;
  // Pointers to functions do not carry default arguments, so the ones in the header are repeated
  // here, last parameters first to be left out. The two places have to change together.
  type.Methods<&Raycast>()
      .Defaults({Unlimited, LayerMask::All})
      .Methods<&RaycastAll>()
      .Defaults({Unlimited, LayerMask::All})
      .Methods<&IgnoreLayerCollision>()
      .Defaults({true})
      .Methods<&IgnoreCollision>()
      .Defaults({true})
      .Methods<&IsLayerCollisionIgnored, &IsCollisionIgnored, &SyncTransforms, &RaysHitTriggers, &SetRaysHitTriggers,
               &Gravity, &SetGravity>();
}

}  // namespace engine
