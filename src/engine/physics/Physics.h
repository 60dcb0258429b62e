#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"

namespace engine {

struct RaycastHit {
  Ref<engine::Collider> Collider;
  Vector3 Point;
  Vector3 Normal;
  float Distance = 0;

  // The collider's.
  SceneObject& Owner() const { return Collider->Owner(); }
  Transform& GetTransform() const { return Collider->GetTransform(); }

  DESCRIBED(RaycastHit)
};

namespace Physics {

inline constexpr float Unlimited = INFINITY;

// A ray hits a collider once, where it enters, and so misses those it starts in. Without a direction it hits nothing.
// It sees a new or changed collider at once, and one that was only moved after the next fixed step or SyncTransforms.
std::optional<RaycastHit> Raycast(Ray ray, float maxDistance = Unlimited, LayerMask layers = LayerMask::All);
// Nearest first; equally near ones in the order in which they were enabled.
std::vector<RaycastHit> RaycastAll(Ray ray, float maxDistance = Unlimited, LayerMask layers = LayerMask::All);
// The nearest that fit into the buffer. Gives their number.
int RaycastInto(Ray ray, std::span<RaycastHit> buffer, float maxDistance = Unlimited,
                LayerMask layers = LayerMask::All);
void SyncTransforms();

// On at first.
bool RaysHitTriggers();
void SetRaysHitTriggers(bool hit);

// At first every layer meets every layer. Rays go by their masks alone.
void IgnoreLayerCollision(int layer, int otherLayer, bool ignore = true);
bool IsLayerCollisionIgnored(int layer, int otherLayer);
// Lasts until it is taken back or one of the two is destroyed.
void IgnoreCollision(const Collider& collider, const Collider& other, bool ignore = true);
bool IsCollisionIgnored(const Collider& collider, const Collider& other);

Vector3 Gravity();
void SetGravity(Vector3 gravity);

}  // namespace Physics
}  // namespace engine
