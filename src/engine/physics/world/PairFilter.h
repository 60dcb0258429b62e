#pragma once
#include <array>
#include <bit>
#include <set>

#include "engine/physics/world/Proxy.h"
#include "engine/scene/Layers.h"

namespace engine::physics {

// Decides which colliders can meet.
class PairFilter : public btOverlapFilterCallback {
 public:
  PairFilter() { ignoredLayers_.fill(LayerMask::Nothing); }

  // Both give whether anything changed.
  bool IgnoreLayers(int layer, int otherLayer, bool ignore);
  bool IgnorePair(const Collider& a, const Collider& b, bool ignore);

  LayerMask IgnoredBy(int layer) const { return ignoredLayers_[layer]; }
  bool IsPairIgnored(const Collider& a, const Collider& b) const { return ignoredPairs_.contains(PairOf(a, b)); }
  bool CanMeet(const Proxy& a, const Proxy& b) const;

  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
    // Most pairs end here, without a look at the proxies. A handle's group is its layer's bit.
    const LayerMask ignored = ignoredLayers_[std::countr_zero(static_cast<uint32_t>(a->m_collisionFilterGroup))];
    return !(ignored.Bits & b->m_collisionFilterGroup) && CanMeet(Proxy::Of(a), Proxy::Of(b));
  }

 private:
  using Pair = std::pair<Ref<const Collider>, Ref<const Collider>>;

  static Pair PairOf(const Collider& a, const Collider& b) {
    return a.InstanceId() < b.InstanceId() ? Pair(a, b) : Pair(b, a);
  }

  std::array<LayerMask, Layers::Count> ignoredLayers_;
  std::set<Pair> ignoredPairs_;
};

}  // namespace engine::physics
