/*
 * Sets out routes for shots, actors and walls, and runs them in a world made directly with Bullet.
 * Scatter makes the routes, and Plan holds them together with the counts of steps and touches, so
 * that another scene can derive from it and follow the same course. Each step places the shots,
 * sets the actors' velocities, advances the world and then counts the shots that touch something.
 */
#pragma once
// The yardstick for shots: a crowded scene in the physics library alone.
#include <btBulletDynamicsCommon.h>

#include <deque>
#include <random>

#include "engine/base/math/Quaternion.h"
#include "engine/physics/world/Conversions.h"
#include "engine/scene/loop/Time.h"

namespace bench::shots {

using namespace engine;
using physics::ToBullet;

inline constexpr float ShotRadius = 0.25f;
inline constexpr Vector3 WallSize{3, 3, 0.5f};

// Flies to and fro, so that the scene stays as crowded as it began.
struct Route {
  Vector3 Start, Velocity;

  // A cycle has 100 steps, 50 out and 50 back.
  static bool IsOutward(int step) { return step % 100 < 50; }
  Vector3 VelocityAt(int step) const { return IsOutward(step) ? Velocity : -Velocity; }
  Vector3 PositionAt(int step) const {
    // Counts up to 50 and down again: step 49 is 49 steps from the start, 50 is 50, 75 is 25 and
    // 100 is 0.
    return Start + Velocity * (Time::FixedStep * (IsOutward(step) ? step % 100 : 100 - step % 100));
  }
};

inline std::vector<Route> Scatter(int count, float speed) {
  // The count is the seed, so two scenes that ask for equally many routes get the same ones
  // without sharing them.
  std::mt19937 random(count);
  std::uniform_real_distribution<float> place(-40, 40), heading(0, 360);
  std::vector<Route> routes;
  while (count-- > 0) {
    routes.push_back(
        {{place(random), 1, place(random)}, Quaternion::Euler(0, heading(random), 0) * Vector3{0, 0, speed}});
  }
  return routes;
}

// Shots are triggers that are moved by hand and don't meet each other; actors are driven by velocity.
struct Plan {
  // Walls get a speed of 0, so their routes never leave the start.
  std::vector<Route> Shots = Scatter(3000, 10), Actors = Scatter(200, 3), Walls = Scatter(300, 0);
  int Steps = 0;
  int64_t Touches = 0;
};

class BareScene : public Plan {
 public:
  explicit BareScene(Plan plan = {}) : Plan(std::move(plan)) {
    // Bullet tests a pair only if each side's mask includes the other's group. Shots leave out
    // Shot and walls leave out Wall, so neither kind meets its own.
    enum Group { Wall = 1, Actor = 2, Shot = 4 };
    world_.setGravity({0, 0, 0});
    // Limits the refresh of bounding boxes to active objects. The walls are put to sleep below and
    // so cost nothing here.
    world_.setForceUpdateAllAabbs(false);
    broadphase_.m_deferedcollide = true;
    for (const Route& route : Walls) {
      // Shape and position must be set before the object is added, since the world takes its first
      // bounding box from them.
      btCollisionObject& wall = Place(walls_.emplace_back(), route, box_);
      wall.setActivationState(ISLAND_SLEEPING);
      world_.addCollisionObject(&wall, Wall, Actor | Shot);
    }
    for (const Route& route : Actors) {
      btRigidBody& actor = actors_.emplace_back(1, nullptr, &capsule_);
      Place(actor, route, capsule_).setActivationState(DISABLE_DEACTIVATION);
      // Actors move only in the plane and do not turn, so they stay upright at their height.
      actor.setLinearFactor({1, 0, 1});
      actor.setAngularFactor(0);
      world_.addRigidBody(&actor, Actor, Wall | Actor | Shot);
    }
    for (const Route& route : Shots) {
      btCollisionObject& shot = Place(shots_.emplace_back(), route, sphere_);
      shot.setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_NO_CONTACT_RESPONSE);
      // Keeps the shots active; otherwise their boxes would no longer follow when they are moved
      // by hand.
      shot.setActivationState(DISABLE_DEACTIVATION);
      world_.addCollisionObject(&shot, Shot, Wall | Actor);
    }
  }

  void Step() {
    ++Steps;
    for (size_t i = 0; i < shots_.size(); ++i)
      shots_[i].getWorldTransform().setOrigin(ToBullet(Shots[i].PositionAt(Steps)));
    for (size_t i = 0; i < actors_.size(); ++i) actors_[i].setLinearVelocity(ToBullet(Actors[i].VelocityAt(Steps)));
    // With 0 as the most substeps, Bullet advances by exactly the given time in one step and does
    // not interpolate.
    world_.stepSimulation(Time::FixedStep, 0);
    for (int i = 0; i < dispatcher_.getNumManifolds(); ++i) {
      const btPersistentManifold& pair = *dispatcher_.getManifoldByIndexInternal(i);
      // A manifold can exist for a pair whose boxes merely overlap, and a contact can still have a
      // gap. Only a distance of zero or less counts as a touch.
      if (pair.getNumContacts() == 0 || pair.getContactPoint(0).getDistance() > 0) continue;
      // Adds 1 if either side has no contact response, which here means a shot. Actors against
      // walls or each other add 0.
      Touches += !pair.getBody0()->hasContactResponse() || !pair.getBody1()->hasContactResponse();
    }
  }

 private:
  static btCollisionObject& Place(btCollisionObject& object, const Route& route, btCollisionShape& shape) {
    object.setCollisionShape(&shape);
    object.getWorldTransform().setOrigin(ToBullet(route.Start));
    return object;
  }

  btBoxShape box_{ToBullet(WallSize / 2)};
  btCapsuleShape capsule_{0.5f, 1};
  btSphereShape sphere_{ShotRadius};
  // The world keeps pointers to these objects, and a deque does not move its elements when it
  // grows at the end.
  std::deque<btCollisionObject> walls_, shots_;
  std::deque<btRigidBody> actors_;
  btDefaultCollisionConfiguration configuration_;
  btCollisionDispatcher dispatcher_{&configuration_};
  btDbvtBroadphase broadphase_;
  btSequentialImpulseConstraintSolver solver_;
  // Declared last, so it is built after the parts it refers to and destroyed before them and the
  // objects.
  btDiscreteDynamicsWorld world_{&dispatcher_, &broadphase_, &solver_, &configuration_};
};

}  // namespace bench::shots
