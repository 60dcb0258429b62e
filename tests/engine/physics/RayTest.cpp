/*
 * Checks what rays hit, how far away and in what order, for each collider shape. The default ray
 * starts at the origin and runs along z, so tests place shapes on that line and work out the
 * distance to the near surface.
 */
#include "PhysicsFixture.h"
#include "engine/render/meshes/Mesh.h"

using namespace engine;
using namespace testing;

namespace {

using PhysicsRays = PhysicsFixture;

std::vector<std::string> NamesOf(std::span<const RaycastHit> hits) {
  std::vector<std::string> names;
  for (const RaycastHit& hit : hits) names.push_back(hit.Owner().Name());
  return names;
}

TEST_F(PhysicsRays, EnterEachShapeAtItsSurfaceAndMissItFromInside) {
  Place<BoxCollider>("Box", {0, 0, 5}, {2, 2, 2})->GetTransform().SetEulerAngles({0, 45, 0});
  Place<SphereCollider>("Sphere", {10, 0, 5}, {1, 4, 1});
  Place<CapsuleCollider>("Capsule", {20, 0, 5})->SetCenter({0, 1, 0});
  Place<CapsuleCollider>("Lying", {30, 0, 5})->SetDirection(CapsuleAxis::Z);
  Place<MeshCollider>("Mirrored", {40, 0, 5}, {-2, 2, 2})->SetSharedMesh(Mesh::Of(MeshShape::Box));
  const auto hull = Place<MeshCollider>("Hull", {50, 0, 5});
  hull->SetSharedMesh(Mesh::Of(MeshShape::Box));
  hull->SetConvex(true);
  Place<MeshCollider>("No mesh", {0, 0, 1});

  const float half = std::sqrt(0.5f);
  const struct {
    Vector3 Origin;
    float Distance;
    Vector3 Normal;
    float Tolerance = 1e-4f;
  } cases[] = {
      {{0.5f, 0, 0}, 5.5f - 2 * half, {half, 0, -half}},
      {{10, 0, 0}, 3, Vector3::Back},
      {{20, 1.4f, 0}, 4.5f, Vector3::Back},
      {{20, 1.8f, 0}, 4.6f, {0, 0.6f, -0.8f}},
      {{30, 0, 0}, 4, Vector3::Back},
      {{40, 0.2f, 0}, 4, Vector3::Back},
      {{50, 0.2f, 0}, 4.5f, Vector3::Back, 0.05f},
  };
  for (const auto& [origin, distance, normal, tolerance] : cases) {
    SCOPED_TRACE(origin.ToString());
    // The direction is 3 long on purpose: distances must still come out in world units.
    const auto hit = Physics::Raycast({origin, {0, 0, 3}});
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->Distance, distance, tolerance);
    EXPECT_THAT(hit->Point, IsNear(origin.WithZ(distance), tolerance));
    EXPECT_THAT(hit->Normal, IsNear(normal, tolerance));
    // 0.06 is just more than the widest tolerance in the table, so a ray this short must end
    // before the surface.
    EXPECT_FALSE(Physics::Raycast({origin, Vector3::Forward}, distance - 0.06f));
    EXPECT_FALSE(Physics::Raycast({origin, Vector3::Back}));
    // Starts 0.1 behind the surface, inside the shape, where the far side must not count as a hit.
    EXPECT_FALSE(Physics::Raycast({origin.WithZ(distance + 0.1f), Vector3::Forward}));
  }
}

TEST_F(PhysicsRays, ComeSortedAndFiltered) {
  Place<BoxCollider>("Far", {0, 0, 900});
  Place<BoxCollider>("Twin 1", {0, 0, 4})->SetTrigger(true);
  Place<BoxCollider>("Twin 2", {0, 0, 4});
  Place<BoxCollider>("Near", {0, 0, 2})->Owner().SetLayer(Layers::IndexOf("Bullets"));
  Place<BoxCollider>("Off", {0, 0, 3})->SetEnabled(false);

  // The twins are equally far away and keep the order in which they were created.
  EXPECT_THAT(NamesOf(Physics::RaycastAll({})), ElementsAre("Near", "Twin 1", "Twin 2", "Far"));
  // The twins' near face is at exactly 3.5, so the limit itself is still included.
  EXPECT_THAT(NamesOf(Physics::RaycastAll({}, 3.5f, ~LayerMask::Of({"Bullets"}))), ElementsAre("Twin 1", "Twin 2"));
  Physics::SetRaysHitTriggers(false);
  RaycastHit buffer[2];
  // With triggers left out three boxes remain for two places, and the nearest two must fill them.
  EXPECT_EQ(Physics::RaycastInto({}, buffer), 2);
  EXPECT_THAT(NamesOf(buffer), ElementsAre("Near", "Twin 2"));
}

TEST_F(PhysicsRays, SeeANewSizeAtOnceAndANewPlaceAfterTheStep) {
  const auto box = Place<BoxCollider>("Box", {0, 0, 5});
  Step();
  box->SetSize({1, 1, 4});
  // The new depth of 4 puts the face at 5 - 2 = 3, without a step in between.
  EXPECT_FLOAT_EQ(Physics::Raycast({}).value().Distance, 3);
  box->GetTransform().SetPosition({0, 0, 9});
  box->GetTransform().SetEulerAngles({0, 90, 0});
  // The bounds follow the transform at once, while rays see the new place after the next step.
  EXPECT_THAT(box->WorldBounds().Size, IsNear({4, 1, 1}));
  Step();
  EXPECT_NEAR(Physics::Raycast({}).value().Distance, 8.5f, 1e-4f);
}

TEST_F(PhysicsRays, BadValuesAreOneErrorEachAndChangeNothing) {
  const auto sphere = Place<SphereCollider>("Ball", {0, 0, 5});
  const auto body = Launch(sphere, {});
  // Each mistake must log exactly one error. The step after it would show a bad value that had
  // been stored, because the ball would no longer be hit at 5 - 0.5 = 4.5.
  const std::function<void()> mistakes[] = {
      [&] { sphere->SetRadius(-1); },
      [&] { sphere->SetRadius(NAN); },
      [&] { sphere->SetCenter(Vector3::Infinite); },
      [&] {
        body->SetVelocity({NAN, 0, 0});
      },
      [&] { body->MovePosition(Vector3::Infinite); },
      [&] { body->SetMass(-1); },
      [] {
        Physics::SetGravity({0, NAN, 0});
      },
      [] { Physics::IgnoreLayerCollision(0, 32); },
      [] {
        EXPECT_FALSE(Physics::Raycast({{NAN, 0, 0}}));
      },
  };
  for (const auto& mistake : mistakes) {
    mistake();
    Step();
    EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
    EXPECT_FLOAT_EQ(Physics::Raycast({}).value().Distance, 4.5f);
  }
}

}  // namespace
