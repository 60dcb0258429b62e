/*
 * Finds the hits of a ray among the colliders of the chosen layers and sorts them by distance.
 * CastRay checks the ray, lets touched proxies catch up and feeds one Gatherer from two sources,
 * Bullet's tree and the swarms, which stay out of that tree. For each candidate the Gatherer turns
 * the ray into the collider's space, picks the Enter overload by the shape's form, and turns the
 * result back into a world hit. A box, sphere or capsule that the ray starts inside gives no hit.
 */
#include "engine/physics/world/Rays.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include "engine/physics/world/World.h"

// Bullet finds the colliders near a ray. It only approximates where a ray enters a box, sphere or capsule, and a shot
// that is reflected needs the true normal, so those three are worked out here.
namespace engine::physics {
namespace {

constexpr float Farthest = 1e6f;

// A ray as a collider sees it, with a direction of length 1.
struct LocalRay {
  btVector3 Origin, Direction;
};

struct Entry {
  float Distance;
  btVector3 Normal;
};

// The ray is in the box from the last near face it crosses to the first far face. With extents of
// 1, origin (-3, 0, 0) and direction (1, 0, 0), the far face gives exit 4 and the near one
// distance 2 with normal (-1, 0, 0).
std::optional<Entry> Enter(const LocalRay& ray, const ColliderShape::Box& box, const Proxy&) {
  const btVector3 extents = ToBullet(box.Extents);
  Entry entry{-INFINITY, {0, 0, 0}};
  float exit = INFINITY;
  for (int axis = 0; axis < 3; ++axis) {
    const float origin = ray.Origin[axis], direction = ray.Direction[axis];
    if (direction == 0) {
      // A ray parallel to these two faces never crosses them, so it either misses altogether or
      // this axis sets no limit.
      if (std::abs(origin) > extents[axis]) return std::nullopt;
      continue;
    }
    const float face = std::copysign(extents[axis], direction);
    exit = std::min(exit, (face - origin) / direction);
    if (const float distance = (-face - origin) / direction; distance > entry.Distance) {
      entry = {distance, {0, 0, 0}};
      entry.Normal[axis] = direction > 0 ? -1 : 1;
    }
  }
  // A negative distance means that the ray starts inside the box or has it behind.
  return entry.Distance >= 0 && entry.Distance <= exit ? std::optional(entry) : std::nullopt;
}

// Where origin + direction * t first comes within the radius of zero. The direction may have any length.
std::optional<Entry> EnterBall(const btVector3& origin, const btVector3& direction, float radius) {
  const float speed2 = direction.length2();
  // A ray along a capsule's axis comes here with no direction left, and its caps give the answer.
  if (speed2 < 1e-12f) return std::nullopt;
  // First the t of the point nearest to zero, then back by half the chord. For origin (-5, 0, 0),
  // direction (2, 0, 0) and radius 1, nearest is 2.5 and halfChord2 is 1, so distance is 2.5 -
  // sqrt(1 / 4) = 2, at the point (-1, 0, 0).
  const float nearest = -origin.dot(direction) / speed2;
  const float halfChord2 = radius * radius - (origin + direction * nearest).length2();
  // A mere touch is a miss. A radius of 0 always ends here too, before the division by it.
  if (halfChord2 <= 0) return std::nullopt;
  const float distance = nearest - std::sqrt(halfChord2 / speed2);
  if (distance < 0) return std::nullopt;
  return Entry{distance, (origin + direction * distance) / radius};
}

std::optional<Entry> Enter(const LocalRay& ray, const ColliderShape::Round& round, const Proxy&) {
  const float reach = round.Reach.Magnitude();
  if (reach == 0) return EnterBall(ray.Origin, ray.Direction, round.Radius);

  const btVector3 axis = ToBullet(round.Reach) / reach;
  const float height = ray.Origin.dot(axis), climb = ray.Direction.dot(axis);
  // Without this, a ray from the middle of a capsule would report the far cap's ball, which it
  // enters while still inside the capsule.
  if ((ray.Origin - axis * Clamp(height, -reach, reach)).length() < round.Radius) return std::nullopt;

  // Taking out the part along the axis turns the endless cylinder into a ball test. The shortened
  // direction is not normalized, so the distance found holds for the whole ray as well.
  std::optional<Entry> first = EnterBall(ray.Origin - axis * height, ray.Direction - axis * climb, round.Radius);
  // The cylinder was entered beyond the capsule's straight part, so only a cap can be hit.
  if (first && std::abs(height + climb * first->Distance) > reach) first.reset();
  for (const float end : {-reach, reach}) {
    const std::optional<Entry> cap = EnterBall(ray.Origin - axis * end, ray.Direction, round.Radius);
    if (cap && (!first || cap->Distance < first->Distance)) first = cap;
  }
  return first;
}

std::optional<Entry> Enter(const LocalRay& ray, const ColliderShape::Triangles&, const Proxy& proxy) {
  if (proxy.getCollisionShape()->getShapeType() == EMPTY_SHAPE_PROXYTYPE) return std::nullopt;
  // A ray that is no longer than it has to be keeps its precision.
  btVector3 center;
  btScalar radius = 0;
  proxy.getCollisionShape()->getBoundingSphere(center, radius);
  // Reaches past the far side of the bounding sphere: 10 from its center with radius 2 gives 13.
  // The caller's own limit is applied later, in Test.
  const float length = ray.Origin.distance(center) + radius + 1;
  const btVector3 end = ray.Origin + ray.Direction * length;

  btCollisionWorld::ClosestRayResultCallback result(ray.Origin, end);
  result.m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
  btCollisionObject unturned;
  const btMatrix3x3& none = btMatrix3x3::getIdentity();
  btCollisionWorld::rayTestSingle(btTransform(none, ray.Origin), btTransform(none, end), &unturned,
                                  proxy.getCollisionShape(), btTransform::getIdentity(), result);
  if (!result.hasHit()) return std::nullopt;
  // Both transforms above are identity, so Bullet's world normal is still in the collider's space,
  // and Test turns it. A fraction of 0.5 of length 13 is a distance of 6.5.
  return Entry{result.m_closestHitFraction * length, result.m_hitNormalWorld};
}

class Gatherer : public btBroadphaseRayCallback {
 public:
  Gatherer(Ray ray, float length, LayerMask layers, std::vector<RaycastHit>& hits)
      : ray_(ray), layers_(layers), hits_(hits) {
    const btVector3 direction = ToBullet(ray.Direction);
    for (int axis = 0; axis < 3; ++axis) {
      // Bullet's tree tests its boxes with these members, which the callback has to fill by
      // itself.
      m_rayDirectionInverse[axis] = direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / direction[axis];
      m_signs[axis] = m_rayDirectionInverse[axis] < 0;
    }
    m_lambda_max = length + Slack;
    length_ = length;
  }

  bool process(const btBroadphaseProxy* handle) override {
    Test(Proxy::Of(handle));
    return true;
  }

  void Test(const Proxy& proxy) {
    if (!layers_.Contains(proxy.Owner.Layer()) || (proxy.IsTrigger && !World::Get().RaysHitTriggers)) return;
    const btTransform& pose = proxy.getWorldTransform();
    // A vector times the basis is turned by its inverse. The pose holds no scale, so the direction
    // keeps its length and local distances are world distances.
    const LocalRay local{pose.invXform(ToBullet(ray_.Origin)), ToBullet(ray_.Direction) * pose.getBasis()};
    const auto entry = std::visit([&](const auto& form) { return Enter(local, form, proxy); }, proxy.Shape.Form);
    if (entry && entry->Distance <= length_) {
      hits_.push_back({proxy.Source, ray_.Origin + ray_.Direction * entry->Distance,
                       FromBullet(pose.getBasis() * entry->Normal), entry->Distance});
    }
  }

 private:
  static constexpr float Slack = 0.01f;  // for a ray that ends right on a face

  Ray ray_;
  float length_;
  LayerMask layers_;
  std::vector<RaycastHit>& hits_;
};

}  // namespace

std::span<const RaycastHit> CastRay(Ray ray, float maxDistance, LayerMask layers) {
  if (!ray.Origin.IsFinite() || !ray.Direction.IsFinite() || std::isnan(maxDistance)) {
    Log::Error("A ray needs a finite origin and direction, and a length");
    return {};
  }
  ray.Direction = ray.Direction.Normalized();
  if (ray.Direction == Vector3::Zero || maxDistance < 0) return {};

  static std::vector<RaycastHit> hits;
  hits.clear();
  // Also makes an endless ray finite: infinity times a direction part of 0 would put NaN in the
  // end point.
  const float length = std::min(maxDistance, Farthest);
  Gatherer gatherer(ray, length, layers, hits);
  // Has to come before both searches, or a collider just enabled would be missing. Those that
  // merely moved keep the pose of the last step.
  World::Get().SyncTouched();
  World::Get().Broadphase().rayTest(ToBullet(ray.Origin), ToBullet(ray.Origin + ray.Direction * length), gatherer);
  for (const auto& swarm : World::Get().Swarms()) {
    // Swarms hold nothing but triggers of one layer, so a whole one can be passed over at once.
    if (World::Get().RaysHitTriggers && layers.Contains(swarm->Layer))
      swarm->FindAlong(ray, length, [&](const Proxy& proxy) { gatherer.Test(proxy); });
  }
  // Equal distances go by age, so the order does not hang on how the tree or a swarm was walked.
  std::ranges::sort(hits, {},
                    [](const RaycastHit& hit) { return std::pair(hit.Distance, Proxy::Of(*hit.Collider)->Serial); });
  return hits;
}

}  // namespace engine::physics
