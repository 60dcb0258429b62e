#pragma once
#include <BulletDynamics/ConstraintSolver/btSequentialImpulseConstraintSolver.h>
#include <BulletDynamics/Dynamics/btRigidBody.h>

#include <vector>

#include "engine/physics/world/PairFilter.h"

namespace engine::physics {

// Moves the bodies. Their state lives in the components and transforms; Bullet's solver gets a copy for each step.
class Dynamics {
 public:
  Dynamics(btCollisionWorld& world, const PairFilter& filter);

  void Add(RigidBody& body) { bodies_.push_back(&body); }
  void Remove(RigidBody& body) { std::erase(bodies_, &body); }

  // Before the step's contacts are found.
  void MoveToDestinations();
  // After it. `carried` are the proxies that have a body.
  void Step(std::span<Proxy* const> carried);

  Vector3 Gravity{0, -9.81f, 0};

 private:
  struct Mover {
    RigidBody* Source = nullptr;
    std::vector<const Proxy*> Solids;
    Vector3 Center;  // of mass, when the step began
    btRigidBody Body{0, nullptr, nullptr};
  };

  void Load(Mover& mover) const;
  void Solve();
  // As much of the way as is free.
  btVector3 Sweep(const Mover& mover, btVector3 way) const;
  void Store(Mover& mover) const;

  btCollisionWorld& world_;
  const PairFilter& filter_;
  btSequentialImpulseConstraintSolver solver_;
  btContactSolverInfo settings_;
  std::vector<RigidBody*> bodies_;
  std::vector<std::unique_ptr<Mover>> spare_;  // grows to the most that were ever needed
  std::span<std::unique_ptr<Mover>> movers_;   // those of this step
};

}  // namespace engine::physics
