/*
 * Checks how rigid bodies move, push and stop, and how they load from a prefab. Most scenes are
 * placed by PhysicsFixture, then stepped, and the resting place or velocity is compared with a
 * value worked out by hand. A step lasts 0.02 seconds, so 50 steps make one second.
 */
#include "PhysicsFixture.h"
#include "engine/assets/Assets.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/Instantiate.h"

using namespace engine;
using namespace testing;

namespace {

using PhysicsBodies = PhysicsFixture;

TEST_F(PhysicsBodies, ADrivenActorSlidesAlongAWallAndNeverPassesIt) {
  Place<MeshCollider>("Floor", {0, -0.5f, 0}, {60, 1, 60})->SetSharedMesh(Mesh::Of(MeshShape::Box));
  Place<BoxCollider>("Wall", {0, 1, 3}, {60, 4, 0.1f})->Friction = 0;
  for (const float speed : {5.0f, 200.0f}) {
    const auto actor = Place<CapsuleCollider>("Actor", {0, 0.98f, 0});
    actor->Friction = 0;
    const auto body = Launch(actor, {});
    body->Constraints = BodyConstraints::KeepUprightOnFloor;
    // At speed 200 the actor covers 4 units in one step, far more than the 0.1 thick wall, so
    // checking only the end of each step would miss it.
    body->Detection = CollisionDetection::Continuous;
    for (int step = 0; step < 50; ++step) {
      // Set again before each step, since the wall takes away the part that points into it.
      body->SetVelocity({5, 1, speed});
      Step();
      ASSERT_LT(actor->GetTransform().Position().z, 2.47f) << speed;
    }
    const Vector3 end = actor->GetTransform().Position();
    EXPECT_NEAR(end.x, 5, 0.15f);
    // The actor starts 0.02 deep in the floor and is driven upwards at 1, yet its height must not
    // change at all.
    EXPECT_EQ(end.y, 0.98f);
    // The wall's face is at 2.95 and the capsule's radius is 0.5, so its centre stops at 2.45.
    EXPECT_NEAR(end.z, 2.45f, 0.02f);
    EXPECT_EQ(actor->GetTransform().Rotation(), Quaternion::Identity);
    actor->Owner().DestroyNow();
  }
}

TEST_F(PhysicsBodies, AKinematicOnePushesAndIsNotPushed) {
  const auto monster = Launch(Place<CapsuleCollider>("Monster", {}), {});
  monster->SetKinematic(true);
  // A kinematic body ignores its velocity and goes only where MovePosition sends it.
  monster->SetVelocity({9, 9, 9});
  const auto player = Launch(Place<CapsuleCollider>("Player", {1.5f, 0, 0}), {});
  for (int step = 1; step <= 40; ++step) {
    monster->MovePosition({step * 0.05f, 0, 0});
    Step();
  }
  Advance(1);
  EXPECT_THAT(monster->GetTransform().Position(), IsNear({2, 0, 0}));
  // The monster ends at 2, and two radii of 0.5 put the player at 3.
  EXPECT_THAT(player->GetTransform().Position(), IsNear({3, 0, 0}, 0.02f));
}

TEST_F(PhysicsBodies, MomentumPassesBetweenBodiesThroughAChildCollider) {
  const auto cart = Place<RigidBody>("Cart", {});
  cart->UseGravity = false;
  cart->SetMass(3);
  cart->SetVelocity({4, 0, 0});
  Place<SphereCollider>("Bumper", {1, 0, 0})->GetTransform().SetParent(cart->GetTransform());
  const auto ball = Launch(Place<SphereCollider>("Ball", {3, 0, 0}), {});
  Advance(1);
  // Mass 3 at speed 4 gives a momentum of 12. Shared with a ball of mass 1 that makes 3 for both,
  // if they do not bounce.
  EXPECT_THAT(cart->Velocity(), IsNear({3, 0, 0}, 0.01f));
  EXPECT_THAT(ball->Velocity(), IsNear({3, 0, 0}, 0.01f));

  cart->DestroyNow();
  ball->SetDrag(50);
  Step(2);
  EXPECT_THAT(ball->Velocity(), IsNear({}));
}

TEST_F(PhysicsBodies, ComeFromContentWhoseBadSizesAreReported) {
  Sandbox::AddContent({{"Shot.prefab", R"(
Components:
  - RigidBody: {UseGravity: false, Constraints: 116, Velocity: [0, 3, 2]}
  - SphereCollider: {Radius: 0.25}
  - BoxCollider: {Size: [9, 9, -9]}
)"}});
  const auto shot = Instantiate(Assets::Load<SceneObject>("Shot.prefab"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("BoxCollider")));
  Step(50);
  // The upward speed of 3 has no effect under these constraints, while 2 along z moves the shot by
  // 2 in a second.
  EXPECT_THAT(shot->GetTransform().Position(), IsNear({0, 0, 2}));
  // The ray starts at -20 and the sphere's near side is at 1.75. A single hit shows that the box
  // with the negative size takes no part.
  EXPECT_THAT(Physics::RaycastAll({{0, 0, -20}}), ElementsAre(Field(&RaycastHit::Distance, FloatNear(21.75f, 1e-3f))));

  Physics::SetGravity({});
  // A restart has to empty the scene and bring back the default gravity, which was set to zero
  // just before.
  App.Restart();
  EXPECT_FALSE(Physics::Raycast({}));
  EXPECT_LT(Physics::Gravity().y, 0);
}

}  // namespace
