/*
 * Moves the bodies by one fixed step with Bullet's solver, while components and transforms hold
 * the lasting state. Step gives each body that is not kinematic a Mover with its solids, loads
 * velocity and pose into it, solves the contacts of all Movers together and stores the results.
 * During a step, RigidBody::stepIndex_ leads from a proxy to its Mover. A continuous body has its
 * way swept before its transform is written.
 */
#include "engine/physics/world/Dynamics.h"

#include <BulletCollision/CollisionShapes/btConvexShape.h>

#include "engine/physics/RigidBody.h"
#include "engine/physics/world/Shapes.h"

namespace engine::physics {
namespace {

// How deep a continuous body may run into something, so that the next step finds the contact.
constexpr float Skin = 0.005f;

// 1 for each free axis and 0 for each frozen one, of the three whose flags begin with `x`.
Vector3 FreeAxes(BodyConstraints constraints, BodyConstraints x) {
  // The shift binds tighter than `&`: with `x` at 16, the axes test the flags 16, 32 and 64.
  const auto free = [&](int axis) { return static_cast<int>(constraints) & static_cast<int>(x) << axis ? 0.0f : 1.0f; };
  return {free(0), free(1), free(2)};
}

// Without the clamp, a drag above 1 / FixedStep would reverse the velocity instead of stopping it.
Vector3 Slowed(Vector3 velocity, float drag) { return velocity * Clamp01(1 - drag * Time::FixedStep); }

// About the body's own axes, with the mass shared evenly among the solids.
btVector3 InertiaOf(std::span<const Proxy* const> solids, float mass, const btTransform& pose) {
  btVector3 sum(0, 0, 0);
  for (const Proxy* solid : solids) {
    btVector3 own(1, 1, 1);
    if (solid->getCollisionShape()->isConvex()) solid->getCollisionShape()->calculateLocalInertia(1, own);
    const btTransform local = pose.inverseTimes(solid->getWorldTransform());
    const btVector3& arm = local.getOrigin();
    for (int axis = 0; axis < 3; ++axis) {
      const btVector3& row = local.getBasis()[axis];
      // The solid's own inertia is turned into the body's axes, then its distance from each axis
      // is added: an arm of (3, 4, 0) adds 16, 9 and 25.
      sum[axis] += own.dot(row * row) + arm.length2() - arm[axis] * arm[axis];
    }
  }
  // Each solid was reckoned with a mass of 1, so the sum is scaled by one solid's share.
  return solids.empty() ? btVector3(mass, mass, mass) : sum * (mass / solids.size());
}

void SetMaterials(btPersistentManifold& manifold, const Collider& a, const Collider& b) {
  // Written so that NaN counts as 0.
  const auto within = [](float value, float most) { return value > 0 ? std::min(value, most) : 0; };
  for (int i = 0; i < manifold.getNumContacts(); ++i) {
    btManifoldPoint& point = manifold.getContactPoint(i);
    point.m_combinedFriction = within((a.Friction + b.Friction) / 2, 10);
    point.m_combinedRestitution = within(std::max(a.Bounciness, b.Bounciness), 1);
    // The solver would take a gap that is left out of the rebound.
    if (point.m_combinedRestitution > 0) point.setDistance(std::min(point.getDistance(), 0.0f));
  }
}

class FirstObstacle : public btCollisionWorld::ConvexResultCallback {
 public:
  FirstObstacle(const PairFilter& filter, const Proxy& moving, const btVector3& way)
      : filter_(filter), moving_(moving), way_(way) {}

  bool needsCollision(btBroadphaseProxy* handle) const override {
    return !Proxy::Of(handle).IsTrigger && filter_.CanMeet(moving_, Proxy::Of(handle));
  }

  // What the body only grazes is left to the solver.
  btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool isNormalInWorld) override {
    const btMatrix3x3& turn = hit.m_hitCollisionObject->getWorldTransform().getBasis();
    const btVector3 normal = isNormalInWorld ? hit.m_hitNormalLocal : turn * hit.m_hitNormalLocal;
    // On a mesh the face counts too, or an edge within a flat floor would be in the way.
    const btVector3 face = hit.m_localShapeInfo
                               ? turn * ToBullet(FaceNormal(*hit.m_hitCollisionObject->getCollisionShape(),
                                                            hit.m_localShapeInfo->m_triangleIndex))
                               : normal;
    // `way_` keeps its length, so these products are distances into the surface. A hit that is
    // passed over leaves the fraction as it was, and one farther on can still count.
    if (std::min(-normal.dot(way_), std::abs(face.dot(way_))) > 2 * Skin) {
      m_closestHitFraction = hit.m_hitFraction;
      Normal = normal;
    }
    return m_closestHitFraction;
  }

  btVector3 Normal{0, 0, 0};

 private:
  const PairFilter& filter_;
  const Proxy& moving_;
  btVector3 way_;
};

}  // namespace

Dynamics::Dynamics(btCollisionWorld& world, const PairFilter& filter) : world_(world), filter_(filter) {
  settings_.m_timeStep = Time::FixedStep;
  // Overlaps are undone quickly and by moving the bodies, which gain no speed from it.
  settings_.m_splitImpulsePenetrationThreshold = 0;
  settings_.m_erp2 = 0.8f;
  settings_.m_linearSlop = Skin / 2;
  // A slower approach gets no rebound, which lets a bouncy body come to rest.
  settings_.m_restitutionVelocityThreshold = 0.5f;
}

void Dynamics::MoveToDestinations() {
  for (RigidBody* body : bodies_) {
    if (body->destination_) body->GetTransform().SetPosition(*std::exchange(body->destination_, std::nullopt));
  }
}

void Dynamics::Step(std::span<Proxy* const> carried) {
  size_t count = 0;
  for (RigidBody* body : bodies_) {
    if (body->IsKinematic()) continue;
    if (count == spare_.size()) spare_.push_back(std::make_unique<Mover>());
    spare_[count]->Source = body;
    spare_[count]->Solids.clear();
    // A kinematic body keeps an old index, so only proxies with IsDynamic may use theirs, and
    // their body must be in bodies_.
    body->stepIndex_ = static_cast<int>(count++);
  }
  if (count == 0) return;
  // Taken only after the loop, because growing spare_ can move its elements.
  movers_ = {spare_.data(), count};
  for (const Proxy* proxy : carried) {
    if (proxy->IsDynamic) movers_[proxy->Body->stepIndex_]->Solids.push_back(proxy);
  }

  for (const auto& mover : movers_) Load(*mover);
  Solve();
  for (const auto& mover : movers_) Store(*mover);
}

void Dynamics::Load(Mover& mover) const {
  const RigidBody& source = *mover.Source;
  Vector3 sum;
  for (const Proxy* solid : mover.Solids) sum += FromBullet(solid->getWorldTransform().getOrigin());
  mover.Center = mover.Solids.empty() ? source.GetTransform().Position() : sum / mover.Solids.size();

  // The pose sits at the centre of the solids, not at the transform's origin; Store works out the
  // difference.
  const btTransform pose(ToBullet(source.GetTransform().Rotation()), ToBullet(mover.Center));
  const Vector3 moves = FreeAxes(source.Constraints, BodyConstraints::FreezePositionX);
  const Vector3 turns = FreeAxes(source.Constraints, BodyConstraints::FreezeRotationX);
  const Vector3 velocity = source.velocity_ + (source.UseGravity ? Gravity * Time::FixedStep : Vector3::Zero);
  const Vector3 spin = source.angularVelocity_ * DegreesToRadians;

  btRigidBody& body = mover.Body;
  // An inertia of 0 tells Bullet that no contact can turn the body.
  body.setMassProps(source.mass_,
                    turns == Vector3::Zero ? btVector3(0, 0, 0) : InertiaOf(mover.Solids, source.mass_, pose));
  body.setLinearFactor(ToBullet(moves));
  body.setAngularFactor(ToBullet(turns));
  // Gravity is already in the velocity, so drag slows it too. The factors only hold back the
  // solver's impulses, hence the frozen axes are cleared here as well.
  body.setLinearVelocity(ToBullet(Scale(Slowed(velocity, source.drag_), moves)));
  body.setAngularVelocity(ToBullet(Scale(Slowed(spin, source.angularDrag_), turns)));
  body.setCenterOfMassTransform(pose);
}

void Dynamics::Solve() {
  // For the solver's sake the contacts between colliders become contacts between their bodies.
  std::vector<btPersistentManifold*> manifolds;
  std::vector<std::pair<const Proxy*, const Proxy*>> colliders;
  const auto bodyOf = [this](const Proxy& proxy) -> const btCollisionObject* {
    if (proxy.IsDynamic) return &movers_[proxy.Body->stepIndex_]->Body;
    return &proxy;
  };
  for (btPersistentManifold* manifold : ManifoldsOf(*world_.getDispatcher())) {
    if (manifold->getNumContacts() == 0) continue;
    const Proxy &a = Proxy::Of(manifold->getBody0()), &b = Proxy::Of(manifold->getBody1());
    if (a.IsTrigger || b.IsTrigger) continue;
    SetMaterials(*manifold, a.Source, b.Source);
    manifold->setBodies(bodyOf(a), bodyOf(b));
    manifolds.push_back(manifold);
    colliders.emplace_back(&a, &b);
  }
  // Without contacts the velocities stay as Load set them, and Store still moves the bodies.
  if (manifolds.empty()) return;

  std::vector<btCollisionObject*> bodies;
  for (const auto& mover : movers_) bodies.push_back(&mover->Body);
  solver_.solveGroup(bodies.data(), static_cast<int>(bodies.size()), manifolds.data(),
                     static_cast<int>(manifolds.size()), nullptr, 0, settings_, nullptr, world_.getDispatcher());
  // The colliders must go back in, since Contacts::Collect reads a manifold's bodies as proxies.
  for (size_t i = 0; i < manifolds.size(); ++i) manifolds[i]->setBodies(colliders[i].first, colliders[i].second);
}

btVector3 Dynamics::Sweep(const Mover& mover, btVector3 way) const {
  constexpr int MostSlides = 3;
  for (int slides = 0; slides < MostSlides && way.length() > Skin; ++slides) {
    float free = 1;
    btVector3 normal(0, 0, 0);
    for (const Proxy* solid : mover.Solids) {
      if (!solid->getCollisionShape()->isConvex()) continue;
      const btTransform& from = solid->getWorldTransform();
      FirstObstacle obstacle(filter_, *solid, way);
      world_.convexSweepTest(static_cast<const btConvexShape*>(solid->getCollisionShape()), from,
                             btTransform(from.getBasis(), from.getOrigin() + way), obstacle, Skin);
      if (obstacle.m_closestHitFraction >= free) continue;
      free = obstacle.m_closestHitFraction;
      // Leaving out frozen axes keeps a slide from moving the body along them. The way has no part
      // on those axes and runs into the hit, so the normal does not become zero for the division
      // below.
      normal = obstacle.Normal * mover.Body.getLinearFactor();
    }
    // The product is the distance towards the surface before the hit. A way of (0.2, -0.1, 0) that
    // meets a floor at 0.02 has only 0.002 left, so it is swept again as (0.2, 0, 0).
    if (free == 1 || -normal.dot(way) * free > Skin) return way * free;
    // It is up against something already, and goes along it.
    way -= normal * (normal.dot(way) / normal.length2());
  }
  // A rest within Skin is taken without a sweep. A longer one means that the slides ran out, and
  // the body stays where it is.
  return way.length() > Skin ? btVector3(0, 0, 0) : way;
}

void Dynamics::Store(Mover& mover) const {
  RigidBody& source = *mover.Source;
  btRigidBody& body = mover.Body;
  source.velocity_ = FromBullet(body.getLinearVelocity());
  source.angularVelocity_ = FromBullet(body.getAngularVelocity()) * RadiansToDegrees;

  btVector3 way = body.getLinearVelocity() * Time::FixedStep;
  if (source.Detection == CollisionDetection::Continuous) way = Sweep(mover, way);
  Transform& place = source.GetTransform();
  const Vector3 start = place.Position();
  // The first difference is how far the solver shifted the body to undo overlaps.
  Vector3 shift = FromBullet(body.getCenterOfMassPosition()) - mover.Center + FromBullet(way);

  if (!body.getAngularVelocity().isZero()) {
    btTransform turned;
    body.predictIntegratedTransform(Time::FixedStep, turned);
    const Quaternion rotation = FromBullet(turned.getRotation());
    const Vector3 arm = start - mover.Center;
    // The body turns about its centre of mass, so the origin swings around it: with an arm of (1,
    // 0, 0), half a turn about y shifts it by (-2, 0, 0).
    shift += rotation * (place.Rotation().Inverse() * arm) - arm;
    place.SetRotation(rotation);
  }
  if (shift != Vector3::Zero) place.SetPosition(start + shift);
}

}  // namespace engine::physics
