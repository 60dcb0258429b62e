#include "engine/physics/world/World.h"

#include "engine/physics/RigidBody.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine::physics {
namespace {

constexpr size_t LookAhead = 4;

std::unique_ptr<World> current;

// Nothing when `ball` is no sphere or `other` is a mesh.
std::optional<bool> BallOverlaps(const Proxy& ball, const Proxy& other) {
  const auto* sphere = std::get_if<ColliderShape::Round>(&ball.Shape.Form);
  if (!sphere || sphere->Reach != Vector3::Zero) return std::nullopt;
  // A box is all points within its extents, and a capsule all within its radius of those within its reach.
  Vector3 extents;
  float radius = sphere->Radius;
  if (const auto* box = std::get_if<ColliderShape::Box>(&other.Shape.Form)) {
    extents = box->Extents;
  } else if (const auto* round = std::get_if<ColliderShape::Round>(&other.Shape.Form)) {
    extents = round->Reach;
    radius += round->Radius;
  } else {
    return std::nullopt;
  }
  const Vector3 center = FromBullet(other.getWorldTransform().invXform(ball.getWorldTransform().getOrigin()));
  return Max(Abs(center) - extents, Vector3::Zero).SqrMagnitude() <= radius * radius;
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

// A trigger asks only whether, not where or how deep, and keeps no points that would have to be dropped. So it skips
// Bullet's test where the answer is plain: for shots, and for pairs that linger after two things have passed.
void World::TestPair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  const btBroadphaseProxy &first = *pair.m_pProxy0, &second = *pair.m_pProxy1;
  const Proxy &a = Proxy::Of(&first), &b = Proxy::Of(&second);
  if (a.IsTrigger || b.IsTrigger) {
    if (!TestAabbAgainstAabb2(first.m_aabbMin, first.m_aabbMax, second.m_aabbMin, second.m_aabbMax)) return;
    std::optional<bool> overlap = BallOverlaps(a, b);
    if (!overlap) overlap = BallOverlaps(b, a);
    if (overlap == true) current->contacts_.Add(a, b);
    if (overlap) return;
  }
  btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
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
