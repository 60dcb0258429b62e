#include "engine/physics/world/Contacts.h"

#include "engine/physics/RigidBody.h"

namespace engine::physics {
namespace {

constexpr std::array TriggerHooks{&Component::OnTriggerEnter, &Component::OnTriggerStay, &Component::OnTriggerExit};
constexpr std::array CollisionHooks{&Component::OnCollisionEnter, &Component::OnCollisionStay,
                                    &Component::OnCollisionExit};

const btManifoldPoint* DeepestPoint(const btPersistentManifold& manifold) {
  const btManifoldPoint* deepest = nullptr;
  for (int i = 0; i < manifold.getNumContacts(); ++i) {
    const btManifoldPoint& point = manifold.getContactPoint(i);
    if (!deepest || point.getDistance() < deepest->getDistance()) deepest = &point;
  }
  return deepest;
}

Vector3 VelocityOf(const Proxy& proxy) { return proxy.Body ? proxy.Body->Velocity() : Vector3::Zero; }

// The objects that hear of a collider's contacts. A destroyed one's memory lasts until the end of the frame.
std::array<SceneObject*, 2> ListenersOf(const Proxy& proxy) {
  SceneObject* carrier = proxy.Body ? proxy.Body->OwnerIfAny() : nullptr;
  return {&proxy.Owner, carrier == &proxy.Owner ? nullptr : carrier};
}

}  // namespace

const Proxy* Contacts::Side::Find() const {
  const Proxy* proxy = Source ? Proxy::Of(*Source) : nullptr;
  return proxy && proxy->Serial == Serial ? proxy : nullptr;
}

void Contacts::Add(const Proxy& a, const Proxy& b, Vector3 point, Vector3 normal) {
  if (a.Serial > b.Serial) return Add(b, a, point, -normal);
  const bool isTrigger = a.IsTrigger || b.IsTrigger;
  const Vector3 velocity = isTrigger ? Vector3::Zero : VelocityOf(b) - VelocityOf(a);
  now_.push_back({{a.Source, a.Serial}, {b.Source, b.Serial}, isTrigger, point, normal, velocity});
}

void Contacts::Collect(btDispatcher& dispatcher) {
  for (const btPersistentManifold* manifold : ManifoldsOf(dispatcher)) {
    const btManifoldPoint* point = DeepestPoint(*manifold);
    if (!point) continue;
    const Proxy &a = Proxy::Of(manifold->getBody0()), &b = Proxy::Of(manifold->getBody1());
    // Bullet also reports points that are a little apart. For solids these count: they are what holds a body at rest.
    if ((a.IsTrigger || b.IsTrigger) && point->getDistance() > 0) continue;
    Add(a, b, FromBullet(point->getPositionWorldOnB()), FromBullet(point->m_normalWorldOnB));
  }
  std::ranges::sort(now_, {}, &Touch::Key);
}

void Contacts::Raise() {
  // Exits come first, so that an object which goes from one zone into the next is never in both.
  const auto walk = [](const std::vector<Touch>& touches, const std::vector<Touch>& others, auto visit) {
    auto other = others.begin();
    for (const Touch& touch : touches) {
      while (other != others.end() && other->Key() < touch.Key()) ++other;
      visit(touch, other != others.end() && other->Key() == touch.Key());
    }
  };
  walk(before_, now_, [](const Touch& touch, bool lasts) {
    if (!lasts) Raise({touch.First, touch.Second, touch.IsTrigger}, Exit);
  });
  walk(now_, before_, [](const Touch& touch, bool isOld) { Raise(touch, isOld ? Stay : Enter); });
  std::swap(now_, before_);
  now_.clear();
}

void Contacts::Raise(const Touch& touch, Phase phase) {
  const Proxy* first = touch.First.Find();
  const Proxy* second = touch.Second.Find();
  if (!first || !second) return;

  // The second side hears of it even when the first has switched itself off in its hook, as a spent bullet does.
  const auto firstListeners = ListenersOf(*first), secondListeners = ListenersOf(*second);
  const auto tell = [&](const auto& listeners, const Side& own, const Side& other, float sign) {
    for (SceneObject* listener : listeners) {
      if (!listener || !listener->IsAlive() || !other.Source) continue;
      if (touch.IsTrigger) {
        listener->Notify(TriggerHooks[phase], *other.Source);
      } else {
        listener->Notify(CollisionHooks[phase], Collision{own.Source, other.Source, touch.Point, touch.Normal * sign,
                                                          touch.RelativeVelocity * sign});
      }
    }
  };
  tell(firstListeners, touch.First, touch.Second, 1);
  tell(secondListeners, touch.Second, touch.First, -1);
}

}  // namespace engine::physics
