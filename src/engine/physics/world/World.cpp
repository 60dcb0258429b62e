#include "engine/physics/world/World.h"

#include "engine/physics/RigidBody.h"
#include "engine/scene/Application.h"
#include "engine/scene/LayerChanged.h"
#include "engine/scene/loop/Loop.h"

namespace engine::physics {
namespace {

constexpr size_t LookAhead = 4;

std::unique_ptr<World> current;

// Nothing when the first is no sphere or capsule, or the other is a mesh.
std::optional<bool> RoundOverlaps(const Proxy& first, const Proxy& other) {
  const auto* round = std::get_if<ColliderShape::Round>(&first.Shape.Form);
  if (!round) return std::nullopt;
  // A box is all points within its extents, and a capsule all within its radius of those within its reach.
  Vector3 extents;
  float radius = round->Radius;
  if (const auto* box = std::get_if<ColliderShape::Box>(&other.Shape.Form)) {
    extents = box->Extents;
  } else if (const auto* otherRound = std::get_if<ColliderShape::Round>(&other.Shape.Form)) {
    extents = otherRound->Reach;
    radius += otherRound->Radius;
  } else {
    return std::nullopt;
  }

  const btTransform place = other.getWorldTransform().inverseTimes(first.getWorldTransform());
  const Vector3 center = FromBullet(place.getOrigin()), reach = FromBullet(place.getBasis() * ToBullet(round->Reach));
  // Along a capsule's axis the distance first falls and then grows, so halving finds the nearest point.
  constexpr float Precision = 0.002f;  // of the half axis
  for (float from = -1, to = 1;;) {
    const float middle = (from + to) / 2;
    const Vector3 point = center + reach * middle;
    const Vector3 gap = point - Max(-extents, Min(point, extents));
    if (gap.SqrMagnitude() <= radius * radius) return true;
    if (reach == Vector3::Zero || to - from < Precision) return false;
    (Dot(gap, reach) > 0 ? to : from) = middle;
  }
}

std::optional<bool> PlainOverlap(const Proxy& a, const Proxy& b) {
  const std::optional<bool> overlap = RoundOverlaps(a, b);
  return overlap ? overlap : RoundOverlaps(b, a);
}

// A swarm does not look at its members' layers, and a ray passes it over by its own.
void OnLayerChanged(SceneObject& object) {
  for (const Ref<Collider>& collider : object.GetComponents<Collider>()) {
    if (Proxy* proxy = Proxy::Of(*collider); proxy && proxy->Home) current->Touch(*proxy, Change::Partners);
  }
}

struct OverlapFinder : btManifoldResult {
  using btManifoldResult::btManifoldResult;
  void addContactPoint(const btVector3&, const btVector3&, btScalar distance) override {
    Found = Found || distance <= 0;
  }

  bool Found = false;
};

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
    const std::optional<bool> overlap = PlainOverlap(a, b);
    if (overlap == true) current->contacts_.Add(a, b);
    if (overlap) return;
  }
  btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

void World::Add(Collider& collider) {
  Proxy& proxy = *proxies_.emplace_back(new Proxy(collider, ++lastSerial_));
  proxy.Index = proxies_.size() - 1;
  Settle(proxy, nullptr);
  Touch(proxy, Change::Shape);
  Touch(proxy, Change::Role);
}

void World::Remove(Proxy& proxy) {
  Evict(proxy);
  const size_t index = proxies_.back()->Index = proxy.Index;
  std::swap(proxies_[index], proxies_.back());
  proxies_.pop_back();
}

void World::Settle(Proxy& proxy, Swarm* home) {
  if (home) return home->Add(proxy);
  proxy.Home = nullptr;
  proxy.HomeIndex = inTree_.size();
  inTree_.push_back(&proxy);
}

void World::Evict(Proxy& proxy) {
  if (proxy.Home) return proxy.Home->Remove(proxy);
  proxy.Leave(world_);
  inTree_.back()->HomeIndex = proxy.HomeIndex;
  inTree_[proxy.HomeIndex] = inTree_.back();
  inTree_.pop_back();
}

Swarm* World::SwarmFor(const Proxy& proxy) {
  if (!proxy.IsTrigger || !Filter.IgnoredBy(proxy.Layer).Contains(proxy.Layer)) return nullptr;
  if (std::holds_alternative<ColliderShape::Triangles>(proxy.Shape.Form)) return nullptr;
  const auto known = std::ranges::find(swarms_, proxy.Layer, &Swarm::Layer);
  return (known != swarms_.end() ? *known : swarms_.emplace_back(new Swarm(proxy.Layer))).get();
}

void World::Update(Proxy& proxy) {
  // Bullet filters pairs, and gives them their kind of test, only when it first finds them.
  if (proxy.Update()) proxy.Leave(world_);
  if (Swarm* home = SwarmFor(proxy); home || proxy.Home) {
    Evict(proxy);
    Settle(proxy, home);
    if (home) return;
  }
  proxy.getBroadphaseHandle() ? world_.updateSingleAabb(&proxy) : world_.addCollisionObject(&proxy, 1 << proxy.Layer);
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
    if (Proxy* proxy = collider ? Proxy::Of(*collider) : nullptr; proxy && proxy->HasChanges()) Update(*proxy);
  }
  touched_.clear();
}

void World::SyncAll() {
  SyncTouched();
  std::vector<Proxy*> stale;
  for (const auto& swarm : swarms_) swarm->Follow(stale);
  for (Proxy* proxy : stale) Update(*proxy);

  carried_.clear();
  reshaped_.clear();
  for (size_t i = 0; i < inTree_.size();) {
    if (i + LookAhead < inTree_.size()) inTree_[i + LookAhead]->Prefetch();
    Proxy& proxy = *inTree_[i];
    if (proxy.IsStale()) Update(proxy);
    if (proxy.Home) continue;  // another has taken its place
    if (proxy.Body) carried_.push_back(&proxy);
    if (proxy.WasReshaped) reshaped_.push_back(&proxy);
    ++i;
  }
}

void World::Step() {
  Bodies.MoveToDestinations();
  SyncAll();
  ForgetOldPoints();
  world_.computeOverlappingPairs();
  dispatcher_.dispatchAllCollisionPairs(broadphase_.getOverlappingPairCache(), world_.getDispatchInfo(), &dispatcher_);
  TestSwarms();
  contacts_.Collect(dispatcher_);

  Bodies.Step(carried_);
  for (Proxy* proxy : carried_) {
    if (proxy->IsStale()) Update(*proxy);
  }
  for (const auto& swarm : swarms_) swarm->FollowBodies();
  contacts_.Raise();
}

// Each swarm is looked up in a grid of the other colliders, and of the smaller swarms.
void World::TestSwarms() {
  std::ranges::stable_sort(swarms_, {}, [](const auto& swarm) { return swarm->Members().size(); });
  const auto reachOfThoseThatMeet = [this](int layer, size_t firstSwarm) {
    AlignedBox reach;
    for (const auto& swarm : std::span(swarms_).subspan(firstSwarm)) {
      if (!Filter.IgnoredBy(swarm->Layer).Contains(layer)) reach.Include(swarm->Extent());
    }
    return reach;
  };
  const auto enter = [this](Proxy& proxy, const AlignedBox& box) {
    grid_.Add(box, proxy.Layer, static_cast<uint32_t>(inGrid_.size()));
    inGrid_.push_back(&proxy);
  };

  grid_.Clear();
  inGrid_.clear();
  if (swarms_.empty()) return;
  for (Proxy* proxy : inTree_) {
    const btBroadphaseProxy& handle = *proxy->getBroadphaseHandle();
    const AlignedBox box{FromBullet(handle.m_aabbMin), FromBullet(handle.m_aabbMax)};
    if (const AlignedBox reach = reachOfThoseThatMeet(proxy->Layer, 0); reach.Overlaps(box))
      enter(*proxy, box.Within(reach));
  }
  for (size_t i = 0; i < swarms_.size(); ++i) {
    TestSwarm(*swarms_[i]);
    const AlignedBox reach = reachOfThoseThatMeet(swarms_[i]->Layer, i + 1);
    if (!reach.Overlaps(swarms_[i]->Extent())) continue;
    for (const Swarm::Member& member : swarms_[i]->Members()) {
      if (member.Source) enter(member.Posed(), member.Box());
    }
  }
}

void World::TestSwarm(const Swarm& swarm) {
  const uint32_t metLayers = ~Filter.IgnoredBy(swarm.Layer).Bits;
  for (const Swarm::Member& member : swarm.Members()) {
    if (!member.Source) continue;
    grid_.BeginSearch();
    grid_.Find(member.Box(), metLayers, [&](uint32_t id) {
      Proxy &own = member.Posed(), &other = *inGrid_[id];
      if (Filter.CanMeet(own, other) && Overlap(own, other)) contacts_.Add(own, other);
    });
  }
}

bool World::Overlap(Proxy& a, Proxy& b) {
  if (const std::optional<bool> overlap = PlainOverlap(a, b)) return *overlap;
  // The test that a pair in the tree gets, with the older one first as there. Bullet's contactPairTest is a rougher
  // one.
  const auto wrap = [](const Proxy& proxy) {
    return btCollisionObjectWrapper(nullptr, proxy.getCollisionShape(), &proxy, proxy.getWorldTransform(), -1, -1);
  };
  const btCollisionObjectWrapper first = wrap(a.Serial < b.Serial ? a : b), second = wrap(a.Serial < b.Serial ? b : a);
  OverlapFinder finder(&first, &second);
  btCollisionAlgorithm* test = dispatcher_.findAlgorithm(&first, &second, nullptr, BT_CONTACT_POINT_ALGORITHMS);
  test->processCollision(&first, &second, world_.getDispatchInfo(), &finder);
  test->~btCollisionAlgorithm();
  dispatcher_.freeCollisionAlgorithm(test);
  return finder.Found;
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
  LayerChanged().Add(&OnLayerChanged);
  Loop::Add(Loop::Phase::Physics, [] {
    if (current) current->Step();
  });
}

AT_STAGE(EndPhysics, Stage::EngineShutdown) {
  LayerChanged().Remove(&OnLayerChanged);
  current.reset();
}

}  // namespace engine::physics
