#pragma once
#include <btBulletCollisionCommon.h>

#include "engine/physics/world/Contacts.h"
#include "engine/physics/world/Dynamics.h"
#include "engine/physics/world/Swarm.h"

namespace engine::physics {

// All enabled colliders and bodies. It is made when it is first needed, and lasts until the application shuts down.
class World {
 public:
  World();
  static World& Get();

  void Add(Collider& collider);
  void Remove(Proxy& proxy);
  // The change takes effect at the next sync.
  void Touch(Proxy& proxy, Change change);
  void TouchLayer(int layer);

  void SyncTouched();
  void SyncAll();
  void Step();

  btBroadphaseInterface& Broadphase() { return broadphase_; }

  // Only the layers that have had one.
  const std::vector<std::unique_ptr<Swarm>>& Swarms() const { return swarms_; }

  bool RaysHitTriggers = true;
  PairFilter Filter;

 private:
  static void TestPair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info);
  void Update(Proxy& proxy);
  Swarm* SwarmFor(const Proxy& proxy);
  void Settle(Proxy& proxy, Swarm* home);
  void Evict(Proxy& proxy);
  void ForgetOldPoints();
  void TestSwarms();
  void TestSwarm(const Swarm& swarm);
  bool Overlap(Proxy& a, Proxy& b);

  std::vector<std::unique_ptr<Proxy>> proxies_;
  std::vector<Proxy*> inTree_;
  std::vector<std::unique_ptr<Swarm>> swarms_;
  // What the swarms may run into in this step.
  Grid grid_;
  std::vector<Proxy*> inGrid_;
  std::vector<Ref<Collider>> touched_;
  std::vector<Proxy*> carried_, reshaped_;  // found by SyncAll; good until a hook runs
  uint32_t lastSerial_ = 0;
  Contacts contacts_;

  btDefaultCollisionConfiguration configuration_;
  btCollisionDispatcher dispatcher_{&configuration_};
  btDbvtBroadphase broadphase_;
  btCollisionWorld world_{&dispatcher_, &broadphase_, &configuration_};

 public:
  Dynamics Bodies{world_, Filter};
};

}  // namespace engine::physics
