/*
 * Times 100 fixed steps of the same plan in the engine's scene and in bare Bullet. Both scenes
 * scatter their routes from the same seeds and count touches as they go. The result is reported
 * only if those counts agree, since a scene that misses contacts would look faster than it is.
 */
#include "Bench.h"
#include "engine/physics/BareScene.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "support/Sandbox.h"

using namespace engine;
using namespace bench::shots;

namespace {

struct TouchCounter : Component {
  // Points at the scene's Touches, so it must be set before the first step and the scene must
  // outlive the stepping.
  int64_t* Count = nullptr;

  void OnTriggerEnter(Collider&) override { ++*Count; }
  // Stay counts as well as enter, so a lasting contact adds to the total again, as it does in
  // BareScene, which counts touching pairs on every step.
  void OnTriggerStay(Collider&) override { ++*Count; }
};

class OurScene : public Plan {
 public:
  OurScene() {
    const int layer = Layers::IndexOf("Bullets");
    // Does what the collision masks do in BareScene: shots ignore each other.
    Physics::IgnoreLayerCollision(layer, layer);
    for (const Route& route : Walls) Add<BoxCollider>(route).SetSize(WallSize);
    for (const Route& route : Actors) {
      const Ref<RigidBody> body = actors_.emplace_back(Add<CapsuleCollider>(route).Owner().AddComponent<RigidBody>());
      body->UseGravity = false;
      body->Constraints = BodyConstraints::KeepUprightOnFloor;
    }
    for (const Route& route : Shots) {
      SphereCollider& shot = Add<SphereCollider>(route);
      shot.SetRadius(ShotRadius);
      shot.SetTrigger(true);
      shot.Owner().SetLayer(layer);
      shot.Owner().AddComponent<TouchCounter>()->Count = &Touches;
      shots_.emplace_back(shot.GetTransform());
    }
  }

  // Keeps the order of BareScene: shots are placed and velocities set before the world advances.
  void Step() {
    ++Steps;
    for (size_t i = 0; i < shots_.size(); ++i) shots_[i]->SetPosition(Shots[i].PositionAt(Steps));
    for (size_t i = 0; i < actors_.size(); ++i) actors_[i]->SetVelocity(Actors[i].VelocityAt(Steps));
    Sandbox::Step();
  }

 private:
  template <class T>
  static T& Add(const Route& route) {
    const Ref<SceneObject> object = SceneObject::Create("Thing");
    // The position is set before the collider is added, so the collider starts out in its place.
    object->GetTransform().SetPosition(route.Start);
    return *object->AddComponent<T>();
  }

  std::vector<Ref<Transform>> shots_;
  std::vector<Ref<RigidBody>> actors_;
};

}  // namespace

BENCH(TriggerVolumes) {
  const Sandbox app;
  OurScene ours;
  BareScene bare;
  // One whole way out and back, so that both are measured on the same stretch.
  const auto round = [](auto& scene) {
    // The scene carries on from round to round. Since a route closes after 100 steps, each round
    // starts with the shots back at their starting points.
    return [&scene] {
      for (int i = 0; i < 100; ++i) scene.Step();
    };
  };
  const auto [ourTime, bareTime] = bench::Measure({round(ours)}, {round(bare)});
  // Compares touches per step, so the two scenes need not have run equally many rounds.
  const double share = (1.0 * ours.Touches / ours.Steps) / (1.0 * bare.Touches / bare.Steps);
  // Written as a negation so that it also throws when neither scene had a touch: 0 / 0 is not a
  // number, and no comparison with that is true.
  if (!(std::abs(share - 1) < 0.1)) throw std::logic_error("the two scenes do not have the same contacts");
  bench::Report("a fixed step of 3,000 triggers, 200 bodies, 300 walls", ourTime / 100, "bare Bullet", bareTime / 100,
                bench::AtMost(0.5));
}
