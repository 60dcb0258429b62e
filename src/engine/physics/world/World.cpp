#include "engine/physics/world/World.h"

#include "engine/physics/RigidBody.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine::physics {
namespace {

constexpr size_t LookAhead = 4;

std::unique_ptr<World> current;

// Bullet's pairs linger long after two things have passed each other. Those with a trigger keep no points that would
// have to be dropped, so they can go untested.
void TestPair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  const btBroadphaseProxy &a = *pair.m_pProxy0, &b = *pair.m_pProxy1;
  const bool areApart = !TestAabbAgainstAabb2(a.m_aabbMin, a.m_aabbMax, b.m_aabbMin, b.m_aabbMax);
  if (areApart && (Proxy::Of(&a).IsTrigger || Proxy::Of(&b).IsTrigger)) return;
  btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

}  // namespace

World::World() {
  dispatcher_.setNearCallback(&TestPair);
  broadphase_.getOverlappingPairCache()->setOverlapFilterCallback(&Filter);
  // Most things move in every step, and then one pass over the whole tree is cheaper than a search for each.
  broadphase_.m_deferedcollide = true;
}

World& World::Get() {
  if (!current) current = std::make_unique<World>();
  return *current;
}

void World::Add(Collider& collider) {
  Proxy& proxy = *proxies_.emplace_back(new Proxy(collider, ++lastSerial_));
  proxy.Index = proxies_.size() - 1;
  Touch(proxy, Change::Shape);
  Touch(proxy, Change::Role);
}

void World::Remove(Proxy& proxy) {
  proxy.Leave(world_);
  const size_t index = proxies_.back()->Index = proxy.Index;
  std::swap(proxies_[index], proxies_.back());
  proxies_.pop_back();
}

void World::Touch(Proxy& proxy, Change change) {
  if (!proxy.HasChanges()) touched_.emplace_back(proxy.Source);
  proxy.Note(change);
}

void World::TouchLayer(int layer) {
  for (const auto& proxy : proxies_) {
    if (proxy->Layer == layer) Touch(*proxy, Change::Partners);
  }
}

void World::SyncTouched() {
  for (const Ref<Collider>& collider : touched_) {
    if (Proxy* proxy = collider ? Proxy::Of(*collider) : nullptr) proxy->Sync(world_);
  }
  touched_.clear();
}

void World::SyncAll() {
  touched_.clear();
  carried_.clear();
  reshaped_.clear();
  for (size_t i = 0; i < proxies_.size(); ++i) {
    if (i + LookAhead < proxies_.size()) proxies_[i + LookAhead]->Prefetch();
    Proxy& proxy = *proxies_[i];
    proxy.Sync(world_);
    if (proxy.Body) carried_.push_back(&proxy);
    if (proxy.WasReshaped) reshaped_.push_back(&proxy);
  }
}

void World::Step() {
  Bodies.MoveToDestinations();
  SyncAll();
  ForgetOldPoints();
  world_.computeOverlappingPairs();
  dispatcher_.dispatchAllCollisionPairs(broadphase_.getOverlappingPairCache(), world_.getDispatchInfo(), &dispatcher_);
  contacts_.Collect(dispatcher_);

  Bodies.Step(carried_);
  for (Proxy* proxy : carried_) proxy->Sync(world_);
  contacts_.Raise();
}

// Bullet keeps contact points from step to step. That steadies bodies at rest, but would outlast a change of size.
void World::ForgetOldPoints() {
  for (btPersistentManifold* manifold : ManifoldsOf(dispatcher_)) {
    if (manifold->getNumContacts() == 0) continue;
    const Proxy &a = Proxy::Of(manifold->getBody0()), &b = Proxy::Of(manifold->getBody1());
    if (a.IsTrigger || b.IsTrigger || a.WasReshaped || b.WasReshaped) manifold->clearManifold();
  }
  for (Proxy* proxy : reshaped_) proxy->WasReshaped = false;
}

AT_STAGE(StartPhysics, Stage::Engine) {
  Loop::Add(Loop::Phase::Physics, [] {
    if (current) current->Step();
  });
}

AT_STAGE(EndPhysics, Stage::EngineShutdown) { current.reset(); }

}  // namespace engine::physics
