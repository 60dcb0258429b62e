#pragma once
#include <vector>

#include "engine/physics/world/Proxy.h"

namespace engine::physics {

// Compares who touches whom with the step before, and tells the components.
class Contacts {
 public:
  // Two that touch in this step. Solids need their point, and the normal that points away from `b`.
  void Add(const Proxy& a, const Proxy& b, Vector3 point = {}, Vector3 normal = {});
  // After Bullet has found the step's contacts, and before the bodies answer them.
  void Collect(btDispatcher& dispatcher);
  // The hooks may do anything to the world.
  void Raise();

 private:
  enum Phase { Enter, Stay, Exit };

  struct Side {
    Ref<Collider> Source;
    uint32_t Serial;

    // None when the collider has left since, even if it is back.
    const Proxy* Find() const;
  };

  struct Touch {
    Side First, Second;
    bool IsTrigger;
    Vector3 Point, Normal, RelativeVelocity;  // as the first sees them

    auto Key() const { return std::tuple(First.Serial, Second.Serial, IsTrigger); }
  };

  static void Raise(const Touch& touch, Phase phase);

  std::vector<Touch> now_, before_;  // by key
};

}  // namespace engine::physics
