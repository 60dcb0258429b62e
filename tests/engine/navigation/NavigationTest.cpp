/*
 * Builds walkable meshes from marked blocks and checks what queries and agents make of them. The
 * fixture registers one mesh object, Data, and Build fills it from the sources that
 * NavSourceMarker collects within Box. Moving or adding a block does not change the mesh by
 * itself, so tests alter the scene, build again and then sample points, ask for paths, cast rays
 * or step agents. Many expected numbers follow from the mesh ending 0.5 short of walls and floor
 * edges.
 */
#include <random>

#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMeshData.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace testing;

namespace {

using engine::Ref;

// A floor of 20 by 20 with its top at 0.
class Navigation : public EngineTest {
 protected:
  // Members are initialised before this body runs, so Data exists here although it is declared
  // further down.
  Navigation() { NavMesh::Add(Data); }
  ~Navigation() override {
    // One test destroys Data itself, so it may be gone by now.
    if (Data) Data->Destroy();
  }

  template <class T = BoxCollider>
  static Ref<SceneObject> Block(Vector3 center, Vector3 size) {
    const auto object = SceneObject::Create("Block");
    object->GetTransform().SetPosition(center);
    object->GetTransform().SetLocalScale(size);
    object->AddComponent<T>();
    object->AddComponent<NavSourceMarker>();
    return object;
  }
  static Ref<NavAgent> Agent(Vector3 position) {
    const auto agent = SceneObject::Create("Walker")->AddComponent<NavAgent>();
    agent->GetTransform().SetPosition(position);
    return agent;
  }
  // A point counts as walkable if the mesh lies within 0.3 of it; SamplePosition answers with an
  // infinite vector when it finds nothing.
  static bool IsWalkable(Vector3 point) { return NavMesh::SamplePosition(point, 0.3f).IsFinite(); }

  void Build() { Data->Build(NavSourceMarker::Collect(), Box); }
  Task<> BuildLater() { return Data->BuildInBackground(NavSourceMarker::Collect(), Box); }

  Ref<SceneObject> Floor = Block({0, -0.5f, 0}, {20, 1, 20});
  Ref<NavMeshData> Data = New<NavMeshData>();
  // The second value is the full size, so x and z run from -15 to 15 and y from -2.5 to 2.5.
  Bounds Box{{}, {30, 5, 30}};
};

TEST_F(Navigation, WithoutAMeshNothingIsFound) {
  EXPECT_EQ(NavMesh::SamplePosition({}, 100), Vector3::Infinite);
  Build();
  EXPECT_TRUE(IsWalkable({}));
  NavMesh::Remove(Data);
  EXPECT_EQ(NavMesh::SamplePosition({}, 100), Vector3::Infinite);
  EXPECT_EQ(NavMesh::CalculatePath({}, {1, 0, 0}).Status, NavPathStatus::Invalid);
  EXPECT_THAT(NavMesh::Triangulate().Indices, IsEmpty());
  // With no mesh a ray stops where it starts, which is {1, 0, 0} here.
  EXPECT_EQ(NavMesh::Raycast({1, 0, 0}, {}).value().Position, Vector3::Right);
}

TEST_F(Navigation, FloorsKeepTheirHeight) {
  for (const float height : {0.0f, 0.013f, -1.27f, 2.0f}) {
    Floor->GetTransform().SetPosition({0, height - 0.5f, 0});
    Build();
    EXPECT_THAT(NavMesh::SamplePosition({3, height + 0.2f, 4}, 0.3f), IsNear({3, height, 4}, 0.02f));
    // The point is 0.35 above the floor and the reach is 0.3, so the floor is just too far away.
    EXPECT_EQ(NavMesh::SamplePosition({3, height + 0.35f, 4}, 0.3f), Vector3::Infinite);
    const NavTriangulation triangles = NavMesh::Triangulate();
    float area = 0;
    for (size_t i = 0; i < triangles.Indices.size(); i += 3) {
      const auto corner = [&](size_t which) { return triangles.Vertices.at(triangles.Indices.at(i + which)); };
      // The y of the cross product is signed, so a triangle wound the wrong way would lower the
      // sum and not go unnoticed.
      area += Cross(corner(1) - corner(0), corner(2) - corner(0)).y / 2;
      EXPECT_NEAR(corner(0).y, height, 0.02f);
    }
    // A floor 20 wide loses 0.5 at each edge, which leaves 19 by 19, or 361.
    EXPECT_NEAR(area, 19 * 19, 15);
  }
}

TEST_F(Navigation, OnlyMarkedSolidsInsideTheBoxCount) {
  // The box now ends at x = 8 on either side, so {9, 0, 0} has floor under it but no mesh.
  Box.Size.x = 16;
  Block({-4, 0, -4}, {4, 30, 4});
  Block<CapsuleCollider>({4, 2, -4}, {4, 4, 4});
  // The negative scale mirrors the block, and it must still block the middle.
  Block<MeshRenderer>({0, 1, 0}, {-2, 3, 2});
  Block({-4, 1, 4}, {2, 2, 2})->GetComponent<Collider>()->SetTrigger(true);
  Block({0, 1, 4}, {2, 2, 2})->GetComponent<NavSourceMarker>()->SetEnabled(false);
  // This slab rises only 0.1 above the floor, low enough to step on, so it is the flag that keeps
  // agents off it.
  Block({4, 0, 4}, {3, 0.2f, 3})->GetComponent<NavSourceMarker>()->Walkable = false;
  // The top of this one is at 0.2, a step that a path can climb.
  Block({0, 0, 7.5f}, {2, 0.4f, 2});
  Build();
  for (const Vector3 point : {Vector3{-4, 0, -4}, {4, 0, -4}, {0, 0, 0}, {4, 0, 4}, {9, 0, 0}}) {
    EXPECT_FALSE(IsWalkable(point)) << point.ToString();
  }
  for (const Vector3 point : {Vector3{-4, 0, 4}, {0, 0, 4}, {7, 0, 0}, {0, 0.2f, 7.5f}}) {
    EXPECT_TRUE(NavMesh::CalculatePath({-7, 0, 0}, point).IsComplete() && IsWalkable(point)) << point.ToString();
  }
}

TEST_F(Navigation, PathsGoRoundAWallThatStopsRays) {
  const auto wall = Block({0, 1, 0}, {12, 2, 1});
  Build();
  const NavPath path = NavMesh::CalculatePath({1, 0, -5}, {1, 0, 5});
  ASSERT_TRUE(path.IsComplete());
  ASSERT_THAT(path.Corners, SizeIs(Ge(4u)));
  EXPECT_THAT(path.Corners.front(), IsNear({1, 0, -5}, 0.01f));
  EXPECT_THAT(path.Corners.back(), IsNear({1, 0, 5}, 0.01f));
  // The wall ends at x = 6 and the mesh keeps 0.5 away from it, so the path turns at 6.5. From x =
  // 1 this is the shorter way round.
  EXPECT_THAT(path.Corners, Contains(Field(&Vector3::x, FloatNear(6.5f, 0.25f))));

  const NavHit hit = NavMesh::Raycast({1, 0, -5}, {1, 0, 5}).value();
  // The wall's face is at z = -0.5, so the mesh, and with it the ray, ends at -1.
  EXPECT_THAT(hit.Position, IsNear({1, 0, -1}, 0.2f));
  EXPECT_THAT(hit.Normal, IsNear(Vector3::Back, 0.05f));
  // An empty result means that the way is free. A ray that starts on the edge and leads away from
  // the wall must not be stopped by that edge.
  EXPECT_FALSE(NavMesh::Raycast(hit.Position, {-4, 0, -5}));
  // The start lies 0.4 inside the margin along the wall, off the mesh, and must not count as a hit
  // either.
  EXPECT_FALSE(NavMesh::Raycast({1, 0, -0.6f}, {1, 0, -5}));

  // At 30 wide the wall cuts the 20 wide floor in two, so the path can only end on the near side.
  wall->GetTransform().SetLocalScale({30, 2, 1});
  Build();
  const NavPath blocked = NavMesh::CalculatePath({1, 0, -5}, {1, 0, 5});
  EXPECT_EQ(blocked.Status, NavPathStatus::Partial);
  EXPECT_LT(blocked.Corners.back().z, -0.9f);
  EXPECT_EQ(NavMesh::CalculatePath({1, 0, -5}, {1, 0, -14}).Status, NavPathStatus::Invalid);
}

TEST_F(Navigation, ACrowdedRoomIsLevelAndItsPathsCanBeWalked) {
  Floor->GetTransform().SetLocalScale({30, 1, 30});
  // The fixed seed repeats the same room on each run, so a failure can be reproduced.
  std::mt19937 random(7);
  std::uniform_real_distribution<float> place(-14, 14);
  for (int i = 0; i < 30; ++i) {
    const Vector3 center{place(random), 0, place(random)};
    // Heights run from 1.2 to 5.2 around y = 0, so even the lowest top is at 0.6, out of reach of
    // the samples taken at 0.
    Block(center, {2, 1.2f + i % 5, 1})->GetTransform().SetEulerAngles({0, i * 17.0f, 0});
  }
  Build();
  for (int i = 0; i < 300; ++i) {
    const Vector3 from = NavMesh::SamplePosition({place(random), 0, place(random)}, 0.3f);
    // Points that fell into a block or its margin have no mesh nearby and are skipped.
    if (!from.IsFinite()) continue;
    SCOPED_TRACE(from.ToString());
    ASSERT_NEAR(from.y, 0, 0.05f);
    const NavPath path = NavMesh::CalculatePath(from, {-14, 0, -14});
    ASSERT_TRUE(path.IsComplete());
    for (size_t leg = 1; leg < path.Corners.size(); ++leg) {
      // The middle of a leg must lie on the mesh too; corners alone would not show a leg that cuts
      // through a block.
      const Vector3 middle = Lerp(path.Corners[leg - 1], path.Corners[leg], 0.5f);
      ASSERT_THAT(NavMesh::SamplePosition(middle, 1), IsNear(middle.WithY(0), 0.05f));
    }
  }
}

TEST_F(Navigation, AnAgentClimbsARamp) {
  Block({0, 0.5f, 6}, {6, 1, 4});
  // Tilted by 14.04 degrees, the 8.25 long ramp covers z from -4 to 4 and rises from -1 to 1. It
  // leaves the floor at z = 0 and meets the platform at z = 4, so the height between them is z /
  // 4.
  const auto ramp = Block({0, 0, 0}, {4, 0.02f, 8.25f});
  ramp->GetTransform().SetEulerAngles({-14.04f, 0, 0});
  Build();
  const auto agent = Agent({0, 0, -4});
  agent->SetDestination({0, 1, 6});
  for (int step = 0; step < 300; ++step) {
    Step();
    const Vector3 place = agent->GetTransform().Position();
    ASSERT_NEAR(place.y, Clamp01(place.z / 4), 0.1f) << place.z;
  }
  EXPECT_THAT(agent->GetTransform().Position(), IsNear({0, 1, 6}, 0.05f));
}

TEST_F(Navigation, TheOldMeshServesUntilTheLatestBuildIsDone) {
  Build();
  const int version = NavMesh::Version();
  Await(BuildLater());
  // Nothing in the scene changed, so the build must not count as a new version.
  EXPECT_EQ(NavMesh::Version(), version);

  const auto block = Block({0, 1, 0}, {2, 2, 2});
  const Task<> building = BuildLater();
  EXPECT_TRUE(IsWalkable({}));
  Await(building);
  EXPECT_FALSE(IsWalkable({}));

  block->SetActive(false);
  // The sources are collected during this call, while the block is away. The later Build sees the
  // block, and the older result must not replace it when it arrives.
  const Task<> overtaken = BuildLater();
  block->SetActive(true);
  Build();
  Await(overtaken);
  EXPECT_FALSE(IsWalkable({}));

  block->SetActive(false);
  const Task<> orphaned = BuildLater();
  // The mesh goes away while its build is still running; the result must then be dropped and not
  // bring it back.
  Data->Destroy();
  Await(orphaned);
  EXPECT_FALSE(IsWalkable({}));
}

TEST_F(Navigation, BadValuesAreOneErrorEachAndKeepTheMesh) {
  Build();
  const NavSource vast{{{-1e5f, 0, -1e5f}, {0, 0, 1e5f}, {1e5f, 0, 0}}, {0, 1, 2}};
  // In order: a negative box size, a cell size of 0, an index past the single vertex, an area far
  // too large to build, a point that is not a number and an infinite destination. Each must log
  // exactly one error and leave the old mesh in use.
  const std::function<void()> mistakes[] = {
      [&] { Data->Build({}, {{}, {1, -1, 1}}); },
      [&] { Data->Build({}, Box, {.CellSize = 0}); },
      [&] { Data->Build({{{{}}, {0, 0, 1}}}, Box); },
      [&] { Await(Data->BuildInBackground({vast}, {{}, {1e6f, 5, 1e6f}})); },
      [] { EXPECT_FALSE(IsWalkable({NAN, 0, 0})); },
      [] { EXPECT_FALSE(Agent({})->SetDestination(Vector3::Infinite)); },
  };
  for (const auto& mistake : mistakes) {
    mistake();
    EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
    EXPECT_TRUE(IsWalkable({}));
  }
}

TEST_F(Navigation, AnAgentWalksRoundAWallThatAppearsOnItsWay) {
  Build();
  const auto agent = Agent({0, 0, -8});
  ASSERT_TRUE(agent->SetDestination({0, 0, 8}));
  Advance(1);
  // The wall crosses the straight line that the agent is following, so it has to find a new path
  // after the build.
  Block({0, 1, 0}, {8, 2, 1});
  Build();
  for (int step = 0; step < 500 && agent->HasPath(); ++step) {
    const Vector3 before = agent->GetTransform().Position();
    Step();
    ASSERT_TRUE(IsWalkable(agent->GetTransform().Position()));
    // No step may be longer than the speed allows, so an agent may not jump to its new path. The
    // small extra covers rounding.
    ASSERT_LE(Distance(before, agent->GetTransform().Position()), agent->Speed * Sandbox::FrameTime + 1e-3f);
  }
  EXPECT_FALSE(agent->HasPath());
  EXPECT_THAT(agent->GetTransform().Position(), IsNear({0, 0, 8}, 0.02f));
}

TEST_F(Navigation, AgentsPassEachOtherAndStopShort) {
  Build();
  const auto north = Agent({0, 0, -5}), south = Agent({0, 0, 5});
  south->StoppingDistance = 2;
  north->SetDestination({0, 0, 5});
  south->SetDestination({0, 0, -5});
  for (int step = 0; step < 300; ++step) {
    Step();
    // They meet head on along x = 0, so they have to step aside to keep this distance.
    ASSERT_GT(Distance(north->GetTransform().Position(), south->GetTransform().Position()), 0.8f);
  }
  EXPECT_THAT(north->GetTransform().Position(), IsNear({0, 0, 5}, 0.02f));
  EXPECT_NEAR(Distance(south->GetTransform().Position(), {0, 0, -5}), 2, 0.02f);
  EXPECT_LT(south->GetTransform().Forward().z, -0.9f);
}

TEST_F(Navigation, AnAgentThatOnlyAsksIsNotMoved) {
  Build();
  // The mesh ends at x = 9.5, so the agent stands 0.4 beside and 1 above it, which still counts as
  // on the mesh.
  const Vector3 byTheEdge{9.9f, 1, 0};
  const auto agent = Agent(byTheEdge);
  EXPECT_TRUE(agent->IsOnNavMesh());
  EXPECT_TRUE(agent->CalculatePath({}).IsComplete());
  Step(3);
  agent->SetDestination({});
  // Disabling must forget the destination just set, or the agent would walk off once it is enabled
  // again. The position is compared exactly for that reason.
  agent->SetEnabled(false);
  EXPECT_FALSE(agent->IsOnNavMesh());
  agent->SetEnabled(true);
  Step(3);
  EXPECT_EQ(agent->GetTransform().Position(), byTheEdge);
  EXPECT_FALSE(Agent({12, 0, 0})->IsOnNavMesh());
}

}  // namespace
